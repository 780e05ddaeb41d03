import type { Page } from 'playwright';
import { expect } from 'vitest';
import { createKitchenControls } from './hubKitchen.ts';
import { getHomeHeading, openHome } from './logIn.ts';
import { openRecipeFromSearch } from './openRecipeFromSearch.ts';
import { control } from './phone.ts';

/**
 * Waits until the app shows its first page with connected appliances. At first it shows all of them as disconnected,
 * because the page's clock runs ahead.
 */
async function waitForAppliances(page: Page): Promise<void> {
  await getHomeHeading(page).waitFor();
  await page.getByText('Disconnected').first().waitFor({ state: 'hidden' });
}

/** Opens Sam's phone at the first step of a recipe. */
export async function startRecipe(recipe: string) {
  await control('DELETE', 'state');
  const page = await openHome({ hasOwnTime: true });
  await waitForAppliances(page);
  const table = await createKitchenControls(page);
  async function press(name: string | RegExp) {
    const button = page.getByRole('button', { name, exact: true }).filter({ visible: true }).last();
    await button.click({ trial: true });
    // Let 0.6 s pass since the button became ready. Otherwise a button that starts something would take this press for
    // a double press, and ignore it.
    await page.clock.fastForward(600);
    await button.click();
  }
  /** Finds a recipe step by its role: the neighbouring steps are on the page, too, but hidden from screen readers. */
  const step = (title: string) => page.getByRole('heading', { name: title, exact: true });
  const seeStep = (title: string) => step(title).waitFor();

  /** Advances the clocks of the simulated kitchen and of the phone. */
  async function pass(seconds: number) {
    await table.passTime(seconds);
    await page.clock.fastForward(seconds * 1000);
  }

  async function openRecipe() {
    await openRecipeFromSearch(page, recipe);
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
    /** Skips the rest of a step's timer, and waits for the step with this title. */
    async skipTimer(title: string) {
      await press('NEXT');
      await press('Skip');
      await seeStep(title);
    },
    /**
     * Advances the time by a minute at a time until the step with this title is shown. That way the appliance reports
     * each of its stages.
     */
    async passUntil(title: string) {
      async function passMinute() {
        if (await step(title).isVisible()) return true;
        await pass(60);
        return step(title).isVisible();
      }
      await expect.poll(passMinute, { timeout: 60_000, interval: 500 }).toBe(true);
    },
    /** Closes the app. After this many seconds, opens it and the recipe again. */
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
