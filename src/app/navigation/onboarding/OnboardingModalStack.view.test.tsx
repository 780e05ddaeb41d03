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
import { lead } from '@/ui/shared/lead';

test('a step that the onboarding does not have is told, from outside and from inside', async () => {
  const app = await renderApp({ routes: [{ name: 'Main' }] });
  navigate('OnboardingModal', { screen: 'Basket' });
  await expect.poll(app.getRootScreens).toEqual(['Main', 'FourOhFour']);

  navigate('OnboardingModal', { screen: 'VerifyLater' });
  await expect.element(page.getByText('NO PROBLEM', { exact: true })).toBeVisible();
  navigate('OnboardingModal', { screen: 'Basket' });
  await expect.poll(app.getScreen).toBe('FourOhFour');
});

const asked = { route: 'SelectDevice' };

const oven = { device: { model_number: 'TV11' }, is_bt_connected: 1 };

test.each([
  ['a notification', () => navigate('Main'), asked],
  ['the way back', goBack, asked],
  ['the way back after a sign-up', goBack, { deviceId: 'oven' }],
  ['the person', () => page.getByRole('button', { name: 'Connect later' }).click(), asked],
])('an oven whose set-up is closed by %s is given back once', async (_, close, connectState) => {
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
  const given = () => app.actions.filter(bluetooth.disconnect.match).map(({ payload }) => payload.deviceId);
  await expect.poll(given).toEqual(['oven']);
});

test('a link to a set-up gives back the appliance of another that lies open below', async () => {
  const app = await renderApp({
    routes: [
      { name: 'Main' },
      { name: 'OnboardingModal', params: { screen: 'SkipWifi', params: { deviceId: 'oven' } } },
      { name: 'AccountInformation' },
    ],
    families: [onboardingRootSaga],
    state: { Auth: { user: { user_id: 'U1' } }, Bluetooth: { uniqueDevices: { oven } } } as never,
  });
  openLinkedState(getStateFromUrl('torvel://onboarding?deviceCategory=4'), lead);
  await expect.poll(app.getScreen).toBe('SetupDevice');
  await expect.poll(app.getRootScreens).toEqual(['Main', 'AccountInformation', 'OnboardingModal']);
  const given = app.actions.filter(bluetooth.disconnect.match).map(({ payload }) => payload.deviceId);
  expect(given).toEqual(['oven']);
});

test.each([
  ['gives back its appliance', {}, undefined, 'SelectDevice', ['oven']],
  ['gives it back also when it is registered', { oven }, undefined, 'SelectDevice', ['oven']],
  ['goes on with the same one', { oven }, { deviceId: 'oven' }, 'SelectWifi', []],
])(
  'a set-up that begins while another lies open below %s',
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
    const given = app.actions.filter(bluetooth.disconnect.match).map(({ payload }) => payload.deviceId);
    expect(given).toEqual(expected);
    expect(app.getState().Device.connectState.route).toBe(step);
  },
);
