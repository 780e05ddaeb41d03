import { beforeEach, expect, test } from 'vitest';
import { getHomeHeading, logIn, openSignIn, sam } from './logIn.ts';
import { control, openPhone } from './phone.ts';
import { ann, signUp, signUpOnNewPhone, verification } from './signUp.ts';

beforeEach(async () => {
  await control('DELETE', 'switches');
  await control('DELETE', 'state');
});

test('signing up with a registered email address shows an error at the email field', async () => {
  await signUpOnNewPhone();

  const second = await openPhone();
  await signUp(second);
  await second.getByText('Account with this email already exists.').waitFor();
  const email = second.getByRole('textbox', { name: 'Email' });
  expect(await email.getAttribute('aria-invalid')).toBe('true');
  await email.fill('ann.doe@example.com');
  await second.getByRole('button', { name: 'Sign Up' }).click();
  await verification(second).waitFor();
});

test('a failed sign-in shows the reason, and the next attempt works', async () => {
  await signUpOnNewPhone();

  const page = await openSignIn();
  await logIn(page, { ...ann, password: 'nonsense' });
  await page.getByText('Incorrect password. Please try again.').waitFor();
  await logIn(page, { ...ann, email: 'nobody@example.com' });
  await page.getByText('Incorrect entry. Please check and try again.').waitFor();
  await page.context().setOffline(true);
  await logIn(page);
  await page
    .getByText('Something went wrong. Try closing the app or checking your internet connection.')
    .waitFor();
  await page.context().setOffline(false);
  await logIn(page);
  await verification(page).waitFor();
});

test('without a network a newly opened app says so, and signs in once it is connected', async () => {
  const page = await openSignIn();
  // Reload the app, so that the identity provider's library isn't loaded yet. The app only loads it when it is needed.
  await page.reload();
  await page.getByRole('link', { name: 'Log in' }).click();
  await page.getByRole('heading', { name: 'Log In' }).waitFor();
  await page.context().setOffline(true);
  await logIn(page, sam);
  await page.getByText(/checking your internet connection/).waitFor();
  await page.context().setOffline(false);
  await logIn(page, sam);
  await getHomeHeading(page).waitFor();
});
