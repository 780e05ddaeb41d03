import { beforeEach, expect, test } from 'vitest';
import { logIn, openHome, openSignIn } from './logIn.ts';
import { control, openMailLink, openPhone } from './phone.ts';
import { ann, signUp, verification } from './signUp.ts';

beforeEach(async () => {
  await control('DELETE', 'switches');
  await control('DELETE', 'state');
});

test('a new user reads the intro, creates an account and signs in with it on another phone', async () => {
  const first = await openPhone();
  await first.getByText('Welcome to the world of').waitFor();
  await signUp(first);
  await verification(first).waitFor();

  const second = await openSignIn();
  await logIn(second);
  await verification(second).waitFor();
});

test('a visitor logs in with the sample account and sees the first page at once', async () => {
  await openHome();
});

test('an account works from the first start of the app until it is deleted', async () => {
  const page = await openPhone();
  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click();
  const fill = (name: string, text: string) => page.getByRole('textbox', { name }).last().fill(text);
  async function openAccount() {
    await page.getByRole('tab', { name: 'More' }).click();
    await page.getByText('Account Information').click();
  }

  await signUp(page);
  await verification(page).waitFor();
  await openMailLink(ann.email);
  await page.getByRole('heading', { name: 'SET UP PROFILE' }).waitFor();
  await press('Not Now');
  await page.getByRole('heading', { name: /APPLIANCE/ }).waitFor();
  await press('Not now');
  await press('Select Later');
  await openAccount();

  await press(/^Name/);
  await fill('First Name', 'Anna');
  await press('Update');
  await page.getByRole('button', { name: /Anna Doe/ }).waitFor();

  const next = { email: 'anna@example.com', password: 'secret34' };
  await press(/^Email/);
  await fill('Password', ann.password);
  await press('Confirm');
  await fill('Email', next.email);
  await press('Update');
  await page.getByRole('button', { name: new RegExp(next.email) }).waitFor();
  await openMailLink(next.email);

  await press(/^Password/);
  await fill('Password', ann.password);
  await press('Confirm');
  await page.getByRole('button', { name: 'Update' }).waitFor();
  await fill('Password', next.password);
  await press('Update');
  await page.getByRole('heading', { name: 'Account Information' }).waitFor();

  await page.reload();
  await openAccount();
  await press('Sign Out');
  await page.getByRole('heading', { name: 'Log In' }).waitFor();
  await logIn(page, next);
  await openAccount();
  const readStored = () => page.evaluate(() => JSON.stringify(localStorage));
  await expect.poll(readStored).toContain(next.email);
  expect(await readStored(), 'a token or a password').not.toMatch(/eyJ|secret/);

  await press('Delete Account');
  await page.getByRole('heading', { name: 'Delete Account?' }).waitFor();
  await press('Delete Account');
  await press('Got It');
  await page.getByRole('heading', { name: 'Sign Up' }).waitFor();
  const other = await openSignIn();
  await logIn(other, next);
  await other.getByText('Incorrect entry. Please check and try again.').waitFor();
});
