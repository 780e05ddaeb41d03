import type { Page } from 'playwright';
import { openPhone } from './phone.ts';

export const ann = { email: 'ann@example.com', password: 'secret12' };

/** Fills the sign-up form as a person with only a keyboard does. */
export async function signUp(page: Page, { email, password } = ann): Promise<void> {
  await page.getByRole('button', { name: 'Sign up with Email' }).click();
  await page.getByRole('textbox', { name: 'First Name' }).focus();
  for (const text of ['Ann', 'Doe', email, password]) {
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  }
}

/** What everybody sees whose address isn't verified yet. */
export const verification = (page: Page) => page.getByRole('heading', { name: 'Verify Your Email' });

/** On a phone of its own, which shows that the address has to be verified. */
export async function signUpElsewhere(): Promise<Page> {
  const page = await openPhone();
  await signUp(page);
  await verification(page).waitFor();
  return page;
}
