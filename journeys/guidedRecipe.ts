import type { Page } from 'playwright';
import { expect } from 'vitest';
import { findRecipe } from './findRecipe.ts';
import { openKitchen } from './hubKitchen.ts';
import { kitchen, openHome } from './logIn.ts';
import { control } from './phone.ts';

/** The first page, once the phone hears the appliances: by the page's clock they seem to be away for long. */
async function waitForAppliances(page: Page): Promise<void> {
  await kitchen(page).waitFor();
  await page.getByText('Disconnected').first().waitFor({ state: 'hidden' });
}

/** Sam's phone, with a recipe's first step. */
export async function startRecipe(recipe: string) {
  await control('DELETE', 'state');
  const page = await openHome({ hasOwnTime: true });
  await waitForAppliances(page);
  const table = await openKitchen(page);
  async function press(name: string | RegExp) {
    // For so long the next step's button takes no press where it begins something.
    await page.clock.fastForward(1500);
    await page.getByRole('button', { name, exact: true }).filter({ visible: true }).last().click();
  }
  /** The others stand beside it. */
  const step = (title: string) => page.getByRole('heading', { name: title, exact: true });
  const seeStep = (title: string) => step(title).waitFor();

  /** In the kitchen and on the phone. */
  async function pass(seconds: number) {
    await table.passTime(seconds);
    await page.clock.fastForward(seconds * 1000);
  }

  async function openRecipe() {
    await findRecipe(page, recipe);
    await press(/guided cooking$/i);
  }
  await openRecipe();
  await press(/^Done prepping/i);
  return {
    ...table,
    page,
    press,
    seeStep,
    pass,
    async pressThrough(...titles: string[]) {
      for (const title of titles) {
        await press('NEXT');
        await seeStep(title);
      }
    },
    /** Somebody knows that the food needs no more of the step's time. */
    async skipTimer(title: string) {
      await press('NEXT');
      await press('Skip');
      await seeStep(title);
    },
    /** In small steps, as the appliance tells of each of its stages. */
    async passUntil(title: string) {
      async function passMinute() {
        if (await step(title).isVisible()) return true;
        await pass(60);
        return step(title).isVisible();
      }
      await expect.poll(passMinute, { timeout: 60_000, interval: 500 }).toBe(true);
    },
    /** The app is closed for a while. */
    async reopen(seconds: number) {
      const address = new URL('/', page.url()).href;
      await page.goto('about:blank');
      await table.passTime(seconds);
      await page.goto(address);
      await waitForAppliances(page);
      await openRecipe();
    },
  };
}
