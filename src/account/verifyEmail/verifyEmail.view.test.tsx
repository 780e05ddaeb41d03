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

const user = { user_id: 'U1', email: 'ann@example.com', first_name: 'mary-ann', email_verified: false };
const verify = (origin?: string) => ({ screen: 'VerifyAccount', params: { origin } });

beforeEach(() => {
  graphqlClient.setLink(new ApolloLink(() => of({ data: { profiles: [] } })));
});

/** Opens the verification above another screen. */
async function openFrom(name: ScreenName, { origin, sentAt }: { origin?: string; sentAt?: number } = {}) {
  const app = await renderApp({
    routes: [{ name }],
    state: { Auth: { user, lastEmailVerifiedTime: sentAt } },
  });
  await expect.poll(() => app.getState().Screen.screenLocation).toBe(name);
  navigate('OnboardingModal', verify(origin));
  await expect.element(page.getByText('Verify Your Email')).toBeVisible();
  const sent = () => app.actions.map(({ type }) => type).filter((type) => /EMAIL/.test(type));
  return { ...app, sent };
}

test('a new user gets one mail and goes on as soon as the address is verified', async () => {
  const app = await openFrom('SignUp', { origin: 'auth' });
  await expect.poll(app.sent).toEqual(['SEND_EMAIL_VERIFICATION', 'START_EMAIL_VERIFIED_TIMER']);
  app.dispatch(auth.sendEmailVerificationSuccess());
  const text = page.getByText(/^Send Again in \d+s$/).first();
  await expect.element(text).toBeVisible();
  // A busy machine doesn't see each second.
  const getSeconds = () => Number(text.element().textContent.match(/\d+/)?.[0]);
  const first = getSeconds();
  expect(first).toBeLessThanOrEqual(60);
  await expect.poll(getSeconds).toBeLessThan(first);

  await userEvent.keyboard('{Escape}');
  expect(app.getScreen()).toBe('VerifyAccount');

  const open = vi.spyOn(navigationService, 'navigate').mockReturnValue();
  // An answer that says no is stored as something true.
  app.dispatch(auth.checkIfEmailVerifiedSuccess(false));
  await expect.element(page.getByText('Verify Later')).toBeVisible();
  expect(open).not.toHaveBeenCalled();
  app.dispatch(auth.setUser({ email_verified: true }));
  await expect.poll(() => open.mock.calls.length).toBe(1);
  expect(open.mock.calls[0]?.[0]).toBe('OnboardingModal');
  open.mockRestore();
});

test('a changed address has had its mail, and a covered screen asks no more', async () => {
  const app = await openFrom('UpdateEmail', { sentAt: Date.now() - 10_000 });
  await expect.poll(app.sent).toEqual(['START_EMAIL_VERIFIED_TIMER']);
  await expect.element(page.getByText(/Send Again in (50|4\d)s/).first()).toBeVisible();
  await page.getByRole('button', { name: 'Verify Later' }).click();
  await expect.element(page.getByText('NO PROBLEM, MARY ANN')).toBeVisible();
  await expect.poll(() => app.sent().at(-1)).toBe('STOP_EMAIL_VERIFIED_TIMER');
});

test('a mail that was not sent can be asked for again at once', async () => {
  const app = await openFrom('Main');
  app.dispatch(auth.sendEmailVerificationFailed(Errors.RequestFailed.promiseError));
  await expect.element(page.getByText('Request failed')).toBeVisible();
  expect(page.getByText(/We just sent/).query()).toBeNull();
  await page.getByRole('button', { name: 'Send Email Again' }).click();
  expect(app.sent().at(-1)).toBe('SEND_EMAIL_VERIFICATION');
  expect(page.getByText('Request failed').query()).toBeNull();
});

test('help with a missing mail leads to the address, and from there back to the verification', async () => {
  const app = await openFrom('SignUp', { origin: 'auth' });
  await page.getByRole('link', { name: 'Troubleshoot' }).click();
  await page.getByRole('link', { name: 'Update Email Address' }).click();
  await expect.poll(app.getRootScreens).toEqual(['UpdateEmail']);
  await expect.poll(() => page.getByRole('dialog').query()).toBeNull();
  await page.getByRole('button', { name: 'Back' }).click();
  await expect.poll(app.getScreen).toBe('VerifyAccount');
});

test.each([
  ['a person without a profile is asked for one', { profiles: [] }, 'SetupProfile'],
  ['nobody is asked for a profile that they may have', { profiles: null }, 'SelectDevice'],
])('%s once the address is verified', async (_, data, next) => {
  const app = await openFrom('SignUp', { origin: 'auth' });
  graphqlClient.setLink(new ApolloLink(() => of({ data })));
  await graphqlClient.clearStore();
  app.dispatch(auth.setUser({ email_verified: true }));
  await expect.poll(app.getScreen).toBe(next);
});

test('a person who verifies the address from the account returns to it', async () => {
  const app = await renderApp({ routes: [{ name: 'AccountInformation' }], state: { Auth: { user } } });
  await page.getByRole('button', { name: /^Email \(not verified\)/ }).click();
  await expect.poll(app.getScreen).toBe('VerifyAccount');
  app.dispatch(auth.setUser({ email_verified: true }));
  await expect.poll(app.getRootScreens).toEqual(['AccountInformation']);
});

test.each([
  ['before the first mail', undefined, 0],
  ['at once', 1_000_000, 60],
  ['after 9.9 seconds', 990_100, 51],
  ['after a minute', 940_000, 0],
  ['with a clock that was set back', 1_000_001, 0],
])('%s the next mail takes its time', (_, lastSentAt, seconds) => {
  expect(getResendDelay(lastSentAt, 1_000_000)).toBe(seconds);
});
