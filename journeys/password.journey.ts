import { beforeEach, expect, test } from 'vitest';
import { openHome, openSignIn, sam } from './logIn.ts';
import { changePhones, control, simulatorUrl } from './phone.ts';
import { ann, signUpOnNewPhone } from './signUp.ts';

beforeEach(async () => {
  await control('DELETE', 'state');
});

test('a forgotten password is reset by mail', async () => {
  await signUpOnNewPhone();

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

test('a password reset on another device ends the session, and the app says why', async () => {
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
  await changePhones('appState', { state: 'background' });
  await changePhones('appState', { state: 'active' });
  await page.getByText(/You've been signed out/).waitFor();
  expect(await page.getByRole('textbox', { name: 'Password' }).inputValue()).toBe('');
});
