import type { Page } from 'playwright';
import { openPhone } from './phone.ts';

export const ann = { email: 'ann@example.com', password: 'secret12' };

/** Fills in the sign-up form with the keyboard only. */
export async function signUp(page: Page, { email, password } = ann): Promise<void> {
  await page.getByRole('button', { name: 'Sign up with Email' }).click();
  await page.getByRole('textbox', { name: 'First Name' }).focus();
  for (const text of ['Ann', 'Doe', email, password]) {
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  }
}

/** Heading of the page for users whose email address isn't verified yet. */
export const verification = (page: Page) => page.getByRole('heading', { name: 'Verify Your Email' });

export async function signUpOnNewPhone(): Promise<Page> {
  const page = await openPhone();
  await signUp(page);
  await verification(page).waitFor();
  return page;
}
