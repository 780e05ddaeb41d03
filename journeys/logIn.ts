import type { Page } from 'playwright';
import { openPhone, type PhoneOptions } from './phone.ts';
import { ann } from './signUp.ts';

/** The simulator's sample user, who has appliances. */
export const sam = { email: 'sam@example.com', password: 'letscook' };

/** A friend of Sam's, who has no appliances. */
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

/** Heading of the first page after signing in. */
export const getHomeHeading = (page: Page) => page.getByRole('heading', { name: 'Appliances' });

export async function openHome(options?: PhoneOptions): Promise<Page> {
  const page = await openSignIn(options);
  await logIn(page, sam);
  await getHomeHeading(page).waitFor();
  return page;
}
