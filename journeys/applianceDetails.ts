import type { Page } from 'playwright';
import { openHome } from './logIn.ts';

export const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

/** Opens Sam's phone on the details page of one of his appliances. */
export async function openDetails(appliance: string): Promise<Page> {
  const page = await openHome();
  await page.getByText('More', { exact: true }).last().click();
  await button(page, 'Appliances').click();
  await button(page, new RegExp(`^${appliance}`))
    .last()
    .click();
  await page.getByText('Share Appliance').waitFor();
  return page;
}
