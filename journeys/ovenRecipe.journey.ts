import { expect, test } from 'vitest';
import { type Appliance, createKitchenControls, findAppliance } from './hubKitchen.ts';
import { openHome } from './logIn.ts';
import { openRecipeFromSearch } from './openRecipeFromSearch.ts';
import { control } from './phone.ts';

interface Oven extends Appliance {
  stage: string | null;
  cook: { settings: { cooking_methods: { cooking_method: string }[] } };
}

test('cookies are baked by recipe from the first step to the last, also while the app is closed', async () => {
  await control('DELETE', 'state');
  const page = await openHome({ hasOwnTime: true });
  const { see } = await createKitchenControls(page);
  const getOven = () => findAppliance<Oven>('oven');
  const { id } = await getOven();
  const change = (changes: object) => control('POST', 'kitchen/appliance', { id, ...changes });
  const press = (name: string | RegExp) =>
    page.getByRole('button', { name }).filter({ visible: true }).last().click();
  /**
   * Waits until this recipe step is shown. Finds it by its role: the neighbouring steps are on the page, too, but
   * hidden from screen readers.
   */
  const seeStep = (name: string) => page.getByRole('heading', { name }).waitFor();
  /** Advances the clocks of the simulated kitchen and of the phone. */
  async function pass(seconds: number) {
    await control('POST', 'kitchen', { pass: seconds });
    await page.clock.fastForward(seconds * 1000);
  }
  async function passUntilHot() {
    while ((await getOven()).stage === 'preheat') await control('POST', 'kitchen', { pass: 10 });
  }
  async function turnTray() {
    await change({ door: 'open' });
    await change({ door: 'closed' });
  }

  await openRecipeFromSearch(page, 'Chocolate Chip Cookies');
  await press(/^Start guided cooking/i);
  await press(/^Done prepping/i);
  await press(/^Select a Oven/i);
  await press(/^Mini Oven/);
  await press(/^Start preheat/i);
  await see(/^Tap Start/);
  await change({ press: 'start' });
  await seeStep('STEP 2');
  for (const step of ['STEP 3', 'STEP 4', 'STEP 5']) {
    await press(/^next/i);
    await seeStep(step);
  }
  expect(await page.getByRole('button', { name: /^Start Baking/ }).isDisabled()).toBe(true);

  // The oven preheats while the app is closed. The reopened app continues with the current step.
  const address = page.url();
  await page.goto('about:blank');
  await passUntilHot();
  await page.goto(new URL('/', address).href);
  await press(/^Mini Oven/);
  await press('Go to Recipe');
  await press(/^Start Baking/i);
  await seeStep('STEP 6');
  await pass(350);
  await seeStep('STEP 7');
  // The oven and the recipe wait until the tray has been turned.
  await pass(120);
  await turnTray();
  await expect.poll(() => page.getByRole('button', { name: /^next/i }).isDisabled()).toBe(true);
  expect((await getOven()).stage).toBe('cooking');
  await pass(290);
  // The oven's alert lasts until the user has turned the tray. The recipe's next step waits for that, too.
  await expect.poll(async () => (await getOven()).stage).toBe('alert');
  await turnTray();
  await seeStep('STEP 8');

  await press(/^Start timer/i);
  await pass(301);
  await press(/^next/i);
  await press('Keep Warm');
  await see(/^Tap Start/);
  await change({ press: 'start' });
  await see('Keeping Warm');
  expect((await getOven()).cook.settings.cooking_methods).toMatchObject([
    { cooking_method: 'METHOD_KEEP_WARM' },
  ]);
  await press(/^Stop & Exit/);
  await expect.poll(async () => (await getOven()).stage).toBeNull();
});
