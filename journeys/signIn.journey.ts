import { beforeEach, expect, test } from 'vitest';
import { kitchen, logIn, openHome, openSignIn, sam } from './logIn.ts';
import { changePhoneWorld, control, openPhone, simulatorUrl } from './phone.ts';
import { ann, signUp, verification } from './signUp.ts';

beforeEach(async () => {
  await control('DELETE', 'switches');
  await control('DELETE', 'state');
});

async function signUpElsewhere() {
  const other = await openPhone();
  await signUp(other);
  await verification(other).waitFor();
}

test('an address that has an account is refused on its field', async () => {
  await signUpElsewhere();

  const second = await openPhone();
  await signUp(second);
  await second.getByText('Account with this email already exists.').waitFor();
  const email = second.getByRole('textbox', { name: 'Email' });
  expect(await email.getAttribute('aria-invalid')).toBe('true');
  await email.fill('ann.doe@example.com');
  await second.getByRole('button', { name: 'Sign Up' }).click();
  await verification(second).waitFor();
});

test('a sign-in that fails says why, and the next try works', async () => {
  await signUpElsewhere();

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

test('without a network a newly opened app says so, and signs in once there is one', async () => {
  const page = await openSignIn();
  // The first start brings the identity provider's kit, the next one waits until somebody needs it.
  await page.reload();
  await page.getByRole('link', { name: 'Log in' }).click();
  await page.getByRole('heading', { name: 'Log In' }).waitFor();
  await page.context().setOffline(true);
  await logIn(page, sam);
  await page.getByText(/checking your internet connection/).waitFor();
  await page.context().setOffline(false);
  await logIn(page, sam);
  await kitchen(page).waitFor();
});

test('a forgotten password is reset by mail', async () => {
  await signUpElsewhere();

  const page = await openSignIn();
  await page.getByRole('textbox', { name: 'Email' }).fill(ann.email);
  await page.getByRole('link', { name: 'Forgot Password?' }).click();
  await page.getByRole('button', { name: 'Send Reset Link' }).click();
  await page.getByRole('heading', { name: 'Reset Link Sent' }).waitFor();
  const mail = await (await control('GET', `mail?to=${ann.email}`)).text();
  expect(mail).toMatch(/reset/i);

  await page.getByRole('link', { name: 'Troubleshoot' }).click();
  await page.getByText('Check spam folder & inbox space.').waitFor();
  await page.getByRole('button', { name: 'Close' }).last().click();
  await page.getByRole('button', { name: 'Resend Link' }).waitFor();
});

test('a password that is reset elsewhere ends the session, which the app tells', async () => {
  const page = await openHome();
  const body = JSON.stringify({ email: sam.email });
  const headers = { 'Content-Type': 'application/json' };
  await fetch(`${simulatorUrl}/auth/send-password-reset`, { method: 'POST', headers, body });
  const [mail] = (await (await control('GET', `mail?to=${sam.email}`)).json()) as { link: string }[];
  const mailbox = await page.context().newPage();
  await mailbox.goto(mail?.link ?? '');
  await mailbox.getByRole('textbox').fill('secret34');
  await mailbox.keyboard.press('Enter');
  await mailbox.getByText('Your password has been changed').waitFor();
  await changePhoneWorld('appState', { state: 'background' });
  await changePhoneWorld('appState', { state: 'active' });
  await page.getByText(/You've been signed out/).waitFor();
  expect(await page.getByRole('textbox', { name: 'Password' }).inputValue()).toBe('');
});
