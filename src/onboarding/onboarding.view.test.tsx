/*
 * Runs onboarding from the user's side: steps are opened above another screen, buttons pressed,
 * and the resulting screens, actions and analytics events compared. The sagas passed to the
 * rendered app perform the exits, so a test about leaving needs the matching one. The screen below
 * the modal matters, since some exits return to it and others replace everything with the main
 * screen.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { getCurrentRoute, navigate } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { authActionCreators } from '@/state/auth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { renderApp } from '@/testing/renderApp';
import { onboardingExitSaga } from './workers/onboardingExit';
import { onboardingRootSaga } from './workers/onboardingRootSaga';

/**
 * The lower case and the hyphen are intentional: the greeting is expected to show MARY ANN.
 */
const user = { user_id: 'U1', first_name: 'mary-ann' };
const press = (name: string) => page.getByRole('button', { name }).click();

/**
 * Replaced before each test, so that clicks from one test can't be counted in the next.
 */
let analytics = recordAnalytics();
beforeEach(() => {
  analytics = recordAnalytics();
});
/**
 * A function rather than a value, because it must read the recorder of the running test.
 */
const clicks = () => analytics.getEvents('general.click');

/** Opens a step on top of another screen. */
async function openStep(screen: ScreenName, params?: object, opener: ScreenName = 'SignUp') {
  const app = await renderApp({
    routes: [{ name: opener }],
    state: { Auth: { user } },
    families: [onboardingExitSaga],
  });
  // The opener has to be registered as the current location before the modal covers it.
  await expect.poll(() => app.getState().Screen.screenLocation).toBe(opener);
  navigate('OnboardingModal', { screen, params });
  await expect.poll(app.getScreen).toBe(screen);
  return app;
}

test('a new user can choose an appliance later and use the app without one', async () => {
  const app = await openStep('SelectDevice');
  await expect.element(page.getByText('SELECT YOUR Torvel® APPLIANCE')).toBeVisible();
  // Escape must not close the step; the user leaves through its buttons.
  await userEvent.keyboard('{Escape}');
  expect(app.getScreen()).toBe('SelectDevice');

  await press('Not now');
  await expect.element(page.getByText('NO PROBLEM, MARY ANN')).toBeVisible();
  await press('Select Later');
  await expect.poll(app.getRootScreens).toEqual(['Main']);
  expect(clicks()).toMatchObject([
    { component_name: 'select_later_button', component_content: 'Select Later' },
  ]);
});

// The last row offers a kind that can't be chosen, so the full list appears instead of a single
// Continue button.
test.each([
  ['chosen from all kinds', undefined, 'Torvel MiniOven', '4'],
  ['that is the only one offered', { singleDevice: '3' }, 'Continue', '3'],
  ['chosen from all kinds, because the offered one is unknown', { singleDevice: '1' }, 'Torvel Cooker', '2'],
])('the set-up of the chosen appliance opens: one %s', async (_, params, button, category) => {
  await openStep('SelectDevice', params);
  await press(button);
  // Comparing a piece of JSON finds the parameters at any depth of the route, but depends on the
  // order of the two keys.
  const expected = `{"deviceCategory":"${category}","isReconnect":false}`;
  await expect.poll(() => JSON.stringify(getCurrentRoute()?.params)).toContain(expected);
  expect(getCurrentRoute()?.name).not.toBe('SelectDevice');
});

test('if the password was changed elsewhere, adding an appliance explains why the user must log in again', async () => {
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: { Auth: { user }, Network: { netInfo: { isInternetReachable: true } } },
    families: [onboardingRootSaga],
  });
  app.dispatch(deviceActionCreators.connect());
  // Only the code differs from an unknown error, so the code alone must trigger the explanation.
  const tokenExpired = { ...Errors.Unknown.promiseError, code: 'auth/user-token-expired' };
  app.dispatch(authActionCreators.checkIfEmailVerifiedFailed(tokenExpired));
  await expect.element(page.getByText(/^You've been signed out/)).toBeVisible();
  // The sign-in screen replaces the main screen, leaving nothing to go back to.
  expect(app.getRootScreens()).toEqual(['SignIn']);
});

test('a hub can be used without Wi-Fi, and a cooker can be connected later', async () => {
  const app = await openStep('SkipWifi', { deviceId: 'D1', deviceCategory: '3', isReconnect: true });
  await press('Continue without Wi-Fi');
  await expect.poll(app.getRootScreens).toEqual(['Main']);
  // Going on without Wi-Fi counts as a successful set-up, although no network was joined.
  expect(app.actions.map(({ type }) => type)).toContain('BLUETOOTH_ONBOARDING_SUCCESS');

  // Without a category the step offers to connect later. That also leads to the main screen, but
  // is reported as a failed set-up, here for D2.
  navigate('OnboardingModal', { screen: 'SkipWifi', params: { deviceId: 'D2' } });
  await press('Connect later');
  await expect.poll(app.getRootScreens).toEqual(['Main']);
  expect(app.actions).toContainEqual(
    expect.objectContaining({
      type: 'BLUETOOTH_ONBOARDING_FAILED',
      payload: expect.objectContaining({ deviceId: 'D2' }),
    }),
  );
});

test('the last step of setting up a cooker opens the main screen', async () => {
  const app = await openStep('SetupComplete', { deviceId: 'D1', deviceCategory: '2', isOnboarding: true });
  await expect.element(page.getByRole('progressbar')).toHaveAttribute('aria-valuenow', '3');
  await press('Get Started!');
  await expect.poll(app.getRootScreens).toEqual(['Main']);
  expect(clicks()).toMatchObject([{ component_content: 'Go To Home', component_content_id: 'D1' }]);
});

// Neither isOnboarding nor a start from the sign-up is given. The step therefore shows no progress
// bar, returns to its opener and logs no click.
test('after probes were added from the settings, the last screen only closes', async () => {
  const app = await openStep('SetupComplete', { deviceId: 'D1', deviceCategory: '3' }, 'AccountInformation');
  await press('Not Now');
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation']);
  await expect.element(page.getByRole('progressbar')).not.toBeInTheDocument();
  expect(clicks()).toEqual([]);
});

test.each([
  ['America/St_Johns', 210, [-3.5]],
  ['America/Danmarkshavn', 0, []],
  ['Europe/Paris', -60, []],
])(
  'for the time zone %s, %i minutes behind UTC, an oven is sent %j',
  async (timeZone, behind, expectedOffsets) => {
    // The zone's name and its offset come from different built-in functions. Both are replaced, as
    // otherwise the machine's own zone would mix with the tested one.
    vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockReturnValue({ timeZone } as never);
    vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(behind);
    // Registered as a callback so that the real functions return even if an expectation fails.
    onTestFinished(() => void vi.restoreAllMocks());
    const app = await openStep('SetupComplete', { deviceId: 'D1', deviceCategory: '4' });
    await expect.element(page.getByText('Your Torvel MiniOven is ready to start cooking!')).toBeVisible();
    const sent = app.actions.filter(({ type }) => type === 'DEVICE_UPDATE_SYSTEM');
    // An empty list of offsets yields an empty expected array, which matches only if no such
    // action was sent.
    expect(sent).toMatchObject(
      expectedOffsets.map((timezone) => ({
        payload: { deviceId: 'D1', payload: { timezone }, command: 'system' },
      })),
    );
  },
);
