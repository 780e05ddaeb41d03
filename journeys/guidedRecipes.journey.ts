/*
 * Plays two recipes of the app's guided cooking through to the end, one on a cooker and one with a
 * hub's probe, against a simulated kitchen. Each test gets its page and helpers from one setup
 * function, which resets the simulator, signs in and opens the recipe at its first step. Two
 * clocks run side by side, the kitchen's and the phone's, and the helpers move them on instead of
 * waiting for real cooking times. The simulator keeps its state while the app is closed, so a
 * reopened app has to find its way back to the current step.
 */
import { expect, test } from 'vitest';
import { findRecipe } from './findRecipe.ts';
import { type Appliance, findAppliance, openKitchen } from './hubKitchen.ts';
import { kitchen, openHome } from './logIn.ts';
import { control } from './phone.ts';

/** Sam's phone, with a recipe's first step. */
async function startRecipe(recipe: string) {
  await control('DELETE', 'state');
  const page = await openHome();
  // All of the app's timers go by this clock, also those that begin with it.
  await page.clock.install();
  await page.reload();
  await kitchen(page).waitFor();
  const table = await openKitchen(page);
  async function press(name: string | RegExp) {
    // A button takes no second press in the same second.
    await page.clock.fastForward(1000);
    // Exact matching holds for strings only, so 'NEXT' doesn't press 'NEXT: SELECT A PROBE', nor
    // 'Next' the button 'NEXT'. Playwright ignores it for regular expressions, which is why those
    // bring their own anchors.
    await page.getByRole('button', { name, exact: true }).filter({ visible: true }).last().click();
  }
  /** The others stand beside it. */
  const step = (title: string) => page.getByRole('heading', { name: title, exact: true });
  const seeStep = (title: string) => step(title).waitFor();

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
    async pressThrough(...titles: string[]) {
      for (const title of titles) {
        await press('NEXT');
        await seeStep(title);
      }
    },
    /** In small steps, as the appliance tells of each of its stages. */
    async passUntil(title: string) {
      async function pass() {
        // Look before passing time, or a step that is already shown could be skipped by the next
        // minute.
        if (await step(title).isVisible()) return true;
        await table.passTime(60);
        await page.clock.fastForward(60_000);
        return step(title).isVisible();
      }
      // Every poll that finds the step missing moves both clocks by 60 seconds, so with 500 ms
      // between polls the limit of 60 seconds allows for at most about two hours of cooking.
      await expect.poll(pass, { timeout: 60_000, interval: 500 }).toBe(true);
    },
    /** The app is closed for a while. */
    async reopen(seconds: number) {
      const address = new URL('/', page.url()).href;
      // Leaving the page stops the app, so that the kitchen's time goes on without it. 'Done
      // prepping' isn't pressed again afterwards, as the recipe is already under way.
      await page.goto('about:blank');
      await table.passTime(seconds);
      await page.goto(address);
      await kitchen(page).waitFor();
      await openRecipe();
    },
  };
}

interface Cooker extends Appliance {
  state: string;
}

test('a stew is cooked by its recipe, from the first step to the last, also while the app is closed', {
  timeout: 180_000,
}, async () => {
  const { page, press, pressThrough, see, seeStep, passUntil, reopen } = await startRecipe('Beef Stew');
  const getCooker = () => findAppliance<Cooker>('cooker');
  const { id } = await getCooker();
  const seeCooker = (state: string) => expect.poll(async () => (await getCooker()).state).toBe(state);
  const pressKey = () => control('POST', 'kitchen/appliance', { id, press: 'start' });

  await press('SELECT A COOKER');
  await page.getByRole('radio', { name: 'Big Pot' }).click();
  await press('Next');
  await pressThrough('STEP 2');
  await see('SLIDE TO SKIP STAGE');
  await pressKey();
  await seeStep('STEP 3');
  await press('START TIMER');
  // NEXT goes on without waiting for the timer to run out.
  await pressThrough('STEP 4', 'STEP 5', 'STEP 6');
  // The pot was told without a press.
  await see('SLIDE TO SKIP STAGE');
  await pressKey();
  await seeStep('BUILDING PRESSURE');

  await reopen(15 * 60);
  await seeStep('PRESSURE COOKING');
  await passUntil('PRESSURE RELEASING');
  await passUntil('STEP 7');
  await pressThrough('STEP 8', 'STEP 9');
  await press('SET UNIT');
  // The app's command may take a moment to arrive, so the key is pressed only once the cooker
  // reports that it is pending.
  await seeCooker('pending');
  await pressKey();
  await seeStep('STEAMING');
  await passUntil('STEP 10');
  await press(/^(NEXT|END THIS RECIPE)$/);
  await press('Got It');
  await press('KEEP WARM');
  await seeCooker('pending');
  await pressKey();
  await see(/KEEPING\s+WARM/);
  await press('STOP & EXIT GUIDED COOKING');
  await seeCooker('standby');
});

test('a steak is grilled by its recipe and its probe, as done as somebody likes it', {
  timeout: 180_000,
}, async () => {
  const { page, press, pressThrough, seeStep, passUntil, reopen, moveProbes, getHub } =
    await startRecipe('Reverse-Seared Ribeye');
  await pressThrough('STEP 2');
  await press('NEXT: SELECT A PROBE');
  await page.getByRole('radio', { name: /Probe 1/ }).click();
  await press('Next');
  await moveProbes(1, { food: 'steak', place: 'counter' });
  await seeStep('STEP 3');
  await pressThrough('STEP 4');
  await press('NEXT: SELECT DONENESS');
  await page.getByRole('radio', { name: /Medium - 145/ }).click();
  await press('Next');
  await seeStep('STEP 5');
  await pressThrough('STEP 6');
  await moveProbes(1, { place: 'grill' });

  // Each alert of the probe ends a step, and a press the one after it.
  await reopen(60);
  await passUntil('STEP 7');
  await pressThrough('STEP 8');
  await passUntil('STEP 9');
  await pressThrough('STEP 10');
  await passUntil('STEP 11');
  await moveProbes(1, { place: 'counter' });
  await pressThrough('STEP 12');
  await press('START TIMER');
  await pressThrough('STEP 13');
  await press('END THIS RECIPE');
  await press('Got It');
  await press('Exit Guided Cooking');
  await expect.poll(async () => (await getHub()).sessions).toEqual([]);
});
