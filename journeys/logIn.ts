import type { Page } from 'playwright';
import { openPhone, type PhoneOptions } from './phone.ts';
import { ann } from './signUp.ts';

/** The simulator's sample person, who has appliances. */
export const sam = { email: 'sam@example.com', password: 'letscook' };

/** A friend of Sam's, who has no appliance. */
export const nora = { email: 'nora@example.com', password: 'letscook' };

export async function openSignIn(options?: PhoneOptions): Promise<Page> {
  const page = await openPhone(options);
  await page.getByRole('link', { name: 'Log in' }).click();
  return page;
}

export async function logIn(page: Page, { email, password } = ann): Promise<void> {
  await page.getByRole('textbox', { name: 'Email' }).fill(email);
  await page.getByRole('textbox', { name: 'Password' }).fill(password);
  await page.getByRole('button', { name: 'Log In' }).click();
}

/** The first page of somebody who is signed in. */
export const kitchen = (page: Page) => page.getByRole('heading', { name: 'Appliances' });

/** Sam's phone, at its first page. */
export async function openHome(options?: PhoneOptions): Promise<Page> {
  const page = await openSignIn(options);
  await logIn(page, sam);
  await kitchen(page).waitFor();
  return page;
}
