/*
 * Runs the onboarding in the rendered app and checks what happens to the open screens and to the
 * connected appliance. The tests start from given root routes and state, then navigate, press a
 * button, open a link or dispatch actions. They read the result from the names of the open screens
 * and from the `disconnect` actions in `app.actions`. The set-up tests load `onboardingRootSaga`
 * and share `oven`, whose key in `uniqueDevices` is also its device id.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { getStateFromUrl } from '@/navigation/linkPaths';
import { goBack, navigate } from '@/navigation/navigationService';
import { openLinkedState } from '@/navigation/openPath';
import { onboardingRootSaga } from '@/onboarding/workers/onboardingRootSaga';
import { authActionCreators } from '@/state/auth/actions';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { renderApp } from '@/testing/renderApp';
import { navigateToTarget } from '@/ui/shared/navigateToTarget';

test('a missing step of the onboarding opens the not-found screen, whether or not the onboarding is already open', async () => {
  const app = await renderApp({ routes: [{ name: 'Main' }] });
  // `Basket` is a screen of the root stack but has no row in `onboardingRoutes`, so it is a
  // missing step here.
  navigate('OnboardingModal', { screen: 'Basket' });
  await expect.poll(app.getRootScreens).toEqual(['Main', 'FourOhFour']);

  navigate('OnboardingModal', { screen: 'VerifyLater' });
  await expect.element(page.getByText('NO PROBLEM', { exact: true })).toBeVisible();
  // This time the modal is already mounted, so the missing step has to be caught inside an open
  // onboarding.
  navigate('OnboardingModal', { screen: 'Basket' });
  await expect.poll(app.getScreen).toBe('FourOhFour');
});

const selectDeviceState = { route: 'SelectDevice' };

const oven = { device: { model_number: 'TV11' }, is_bt_connected: 1 };

// The rows vary how the modal closes and what `connectState` holds: a route without an appliance,
// or the appliance id without a route.
test.each([
  ['a notification', () => navigate('Main'), selectDeviceState],
  ['going back', goBack, selectDeviceState],
  ['going back after a sign-up', goBack, { deviceId: 'oven' }],
  [
    'the button “Connect later”',
    () => page.getByRole('button', { name: 'Connect later' }).click(),
    selectDeviceState,
  ],
])('an oven is disconnected once if its set-up is closed by %s', async (_, close, connectState) => {
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    families: [onboardingRootSaga],
    state: {
      Device: { connectState },
      Bluetooth: { uniqueDevices: { oven } },
    } as never,
  });
  navigate('OnboardingModal', { screen: 'SkipWifi', params: { deviceId: 'oven', deviceCategory: '4' } });
  await expect.poll(app.getScreen).toBe('SkipWifi');
  await close();
  await expect.poll(app.getRootScreens).toEqual(['Main']);
  // Filters `app.actions` anew at each poll, so a disconnect that follows the closing a little
  // later still counts.
  const getDisconnectedIds = () =>
    app.actions.filter(bluetooth.disconnect.match).map(({ payload }) => payload.deviceId);
  await expect.poll(getDisconnectedIds).toEqual(['oven']);
});

test('a link to a set-up disconnects the appliance of another set-up that is open below', async () => {
  const app = await renderApp({
    routes: [
      { name: 'Main' },
      { name: 'OnboardingModal', params: { screen: 'SkipWifi', params: { deviceId: 'oven' } } },
      { name: 'AccountInformation' },
    ],
    families: [onboardingRootSaga],
    state: { Auth: { user: { user_id: 'U1' } }, Bluetooth: { uniqueDevices: { oven } } } as never,
  });
  // The link has a category but no device id, so it doesn't continue the set-up of `oven`.
  openLinkedState(getStateFromUrl('torvel://onboarding?deviceCategory=4'), navigateToTarget);
  await expect.poll(app.getScreen).toBe('SetupDevice');
  // The modal that was second is gone and a new one is on top. Without the removal, two would be
  // listed.
  await expect.poll(app.getRootScreens).toEqual(['Main', 'AccountInformation', 'OnboardingModal']);
  const disconnectedIds = app.actions
    .filter(bluetooth.disconnect.match)
    .map(({ payload }) => payload.deviceId);
  expect(disconnectedIds).toEqual(['oven']);
});

// Columns after the title: the registered appliances, the argument of `connect`, the expected step
// and the disconnected ids.
test.each([
  ['disconnects the appliance of the other one', {}, undefined, 'SelectDevice', ['oven']],
  [
    'disconnects the appliance of the other one, even if it is registered',
    { oven },
    undefined,
    'SelectDevice',
    ['oven'],
  ],
  ['continues with the same appliance', { oven }, { deviceId: 'oven' }, 'SelectWifi', []],
])(
  'a new set-up, started while another one is open below, %s',
  async (_, uniqueDevices, next, step, expected) => {
    const app = await renderApp({
      routes: [
        { name: 'Main' },
        { name: 'OnboardingModal', params: { screen: 'SkipWifi', params: { deviceId: 'oven' } } },
        { name: 'AccountInformation' },
      ],
      families: [onboardingRootSaga],
      state: {
        Auth: { user: { user_id: 'U1' } },
        Network: { netInfo: { isInternetReachable: true } },
        Bluetooth: { uniqueDevices: { oven } },
        Device: { uniqueDevices },
      } as never,
    });
    app.dispatch(deviceActionCreators.connect(next));
    app.dispatch(authActionCreators.checkIfEmailVerifiedSuccess(true));
    await expect.poll(app.getScreen).toBe(step);
    expect(app.getRootScreens()).toEqual(['Main', 'AccountInformation', 'OnboardingModal']);
    const disconnectedIds = app.actions
      .filter(bluetooth.disconnect.match)
      .map(({ payload }) => payload.deviceId);
    // With `{ deviceId: 'oven' }` the list must stay empty: closing the old modal may not cut the
    // connection that the new set-up goes on using.
    expect(disconnectedIds).toEqual(expected);
    expect(app.getState().Device.connectState.route).toBe(step);
  },
);
