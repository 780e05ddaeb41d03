/*
 * Renders the app in a browser, opens the verification screen above another screen and checks
 * which mails are requested, what the user sees and where the app goes once the address is
 * verified. Most steps dispatch auth actions by hand in place of the service's answers, then poll
 * the store or the page until the effect shows. The tests share one GraphQL client, whose link is
 * set again before each test. The last test calls `getResendDelay` directly, without rendering.
 */
import { ApolloLink } from '@apollo/client';
import { of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { graphqlClient } from '@/cloud/graphql/client';
import { navigate, navigationService } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { authActionCreators as auth } from '@/state/auth/actions';
import { renderApp } from '@/testing/renderApp';
import { getResendDelay } from './resendDelay';

/**
 * The lower case and the hyphen matter: "Verify Later" must show this name as "MARY ANN".
 */
const user = { user_id: 'U1', email: 'ann@example.com', first_name: 'mary-ann', email_verified: false };
const verify = (origin?: string) => ({ screen: 'VerifyAccount', params: { origin } });

beforeEach(() => {
  // Answers each operation with an empty list of profiles. A test that needs another answer
  // replaces the link itself, and this line undoes that before the next test.
  graphqlClient.setLink(new ApolloLink(() => of({ data: { profiles: [] } })));
});

/** Opens the verification screen above another screen. */
async function openFrom(name: ScreenName, { origin, sentAt }: { origin?: string; sentAt?: number } = {}) {
  const app = await renderApp({
    routes: [{ name }],
    state: { Auth: { user, lastEmailVerifiedTime: sentAt } },
  });
  // Wait until the store knows the lower screen. Otherwise the modal could be opened before there
  // is a screen below it.
  await expect.poll(() => app.getState().Screen.screenLocation).toBe(name);
  navigate('OnboardingModal', verify(origin));
  await expect.element(page.getByText('Verify Your Email')).toBeVisible();
  // Filters the recorded actions anew at each call, so a poll also sees actions that are
  // dispatched later.
  const sent = () => app.actions.map(({ type }) => type).filter((type) => /EMAIL/.test(type));
  return { ...app, sent };
}

test('a new user gets one mail and continues as soon as the address is verified', async () => {
  const app = await openFrom('SignUp', { origin: 'auth' });
  await expect.poll(app.sent).toEqual(['SEND_EMAIL_VERIFICATION', 'START_EMAIL_VERIFIED_TIMER']);
  app.dispatch(auth.sendEmailVerificationSuccess());
  const text = page.getByText(/^Send Again in \d+s$/).first();
  await expect.element(text).toBeVisible();
  // Don't expect each second: a busy machine may skip some.
  const getSeconds = () => Number(text.element().textContent.match(/\d+/)?.[0]);
  const first = getSeconds();
  expect(first).toBeLessThanOrEqual(60);
  await expect.poll(getSeconds).toBeLessThan(first);

  await userEvent.keyboard('{Escape}');
  expect(app.getScreen()).toBe('VerifyAccount');

  // The mock doesn't navigate, so the screen stays open and the calls can be counted. It is
  // installed after `openFrom`, whose own navigation must not count.
  const open = vi.spyOn(navigationService, 'navigate').mockReturnValue();
  // The app checks the address and finds it unverified. It must not continue, although the check itself has succeeded.
  app.dispatch(auth.checkIfEmailVerifiedSuccess(false));
  await expect.element(page.getByText('Verify Later')).toBeVisible();
  expect(open).not.toHaveBeenCalled();
  app.dispatch(auth.setUser({ email_verified: true }));
  await expect.poll(() => open.mock.calls.length).toBe(1);
  expect(open.mock.calls[0]?.[0]).toBe('OnboardingModal');
  open.mockRestore();
});

test('after a change of address no second mail is sent, and the app stops checking the address while another screen is open', async () => {
  // With a mail sent 10 seconds ago, 60 - 10 = 50 seconds are left. The pattern below accepts 40
  // to 50, which leaves a slow machine some time.
  const app = await openFrom('UpdateEmail', { sentAt: Date.now() - 10_000 });
  await expect.poll(app.sent).toEqual(['START_EMAIL_VERIFIED_TIMER']);
  await expect.element(page.getByText(/Send Again in (50|4\d)s/).first()).toBeVisible();
  await page.getByRole('button', { name: 'Verify Later' }).click();
  await expect.element(page.getByText('NO PROBLEM, MARY ANN')).toBeVisible();
  await expect.poll(() => app.sent().at(-1)).toBe('STOP_EMAIL_VERIFIED_TIMER');
});

test("if the mail couldn't be sent, the user can request another one at once", async () => {
  const app = await openFrom('Main');
  app.dispatch(auth.sendEmailVerificationFailed(Errors.RequestFailed.promiseError));
  await expect.element(page.getByText('Request failed')).toBeVisible();
  // After a failure the screen must not claim that a mail is on its way.
  expect(page.getByText(/We just sent/).query()).toBeNull();
  await page.getByRole('button', { name: 'Send Email Again' }).click();
  expect(app.sent().at(-1)).toBe('SEND_EMAIL_VERIFICATION');
  expect(page.getByText('Request failed').query()).toBeNull();
});

test('the help for users without a verification mail can open the change of address, which returns to the verification', async () => {
  const app = await openFrom('SignUp', { origin: 'auth' });
  await page.getByRole('link', { name: 'Troubleshoot' }).click();
  await page.getByRole('link', { name: 'Update Email Address' }).click();
  await expect.poll(app.getRootScreens).toEqual(['UpdateEmail']);
  // Wait until the help has closed, so that "Back" is pressed on the page for the new address.
  await expect.poll(() => page.getByRole('dialog').query()).toBeNull();
  await page.getByRole('button', { name: 'Back' }).click();
  await expect.poll(app.getScreen).toBe('VerifyAccount');
});

// An empty list proves that there is no profile, as `0 > 0` gives false. With `null` the answer is
// unknown, and an unknown answer must not send the user to the profile setup.
test.each([
  ['a user without a profile is asked for one', { profiles: [] }, 'SetupProfile'],
  ['a user who may already have a profile isn’t asked for one', { profiles: null }, 'SelectDevice'],
])('%s once the address is verified', async (_, data, next) => {
  const app = await openFrom('SignUp', { origin: 'auth' });
  graphqlClient.setLink(new ApolloLink(() => of({ data })));
  // Empty the cache too. Otherwise an earlier empty list could answer the query instead of the new
  // link.
  await graphqlClient.clearStore();
  app.dispatch(auth.setUser({ email_verified: true }));
  await expect.poll(app.getScreen).toBe(next);
});

test('a user who verifies the address from the account screen returns there', async () => {
  const app = await renderApp({ routes: [{ name: 'AccountInformation' }], state: { Auth: { user } } });
  await page.getByRole('button', { name: /^Email \(not verified\)/ }).click();
  await expect.poll(app.getScreen).toBe('VerifyAccount');
  app.dispatch(auth.setUser({ email_verified: true }));
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation']);
});

// The current time is 1,000,000 ms in each case. For a mail at 990,100, 9,900 ms have passed,
// which round down to 9 seconds and leave 60 - 9 = 51. A mail at 1,000,001 lies in the future, so
// the wait is 0.
test.each([
  ['before the first mail', undefined, 0],
  ['right after a mail', 1_000_000, 60],
  ['9.9 seconds after a mail', 990_100, 51],
  ['a minute after a mail', 940_000, 0],
  ['after the clock was set back', 1_000_001, 0],
])('%s the app shows the right waiting time until the next verification mail', (_, lastSentAt, seconds) => {
  expect(getResendDelay(lastSentAt, 1_000_000)).toBe(seconds);
});
