import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { historyOf } from '../simulator/services/userActivity.ts';
import { startRecipe } from './guidedRecipe.ts';
import { createKitchenControls, findAppliance } from './hubKitchen.ts';
import { openHome } from './logIn.ts';
import { startAddingAppliance } from './newAppliance.ts';
import { cloud, control, pressOrAwaitNext } from './phone.ts';

/**
 * Delays each answer by 6 s from now on. Returns a function that lists the error messages shown since, even briefly.
 */
async function slowDown(page: Page): Promise<() => Promise<string[]>> {
  await page.evaluate(() => {
    const shownFailures: string[] = [];
    Object.assign(window, { shownFailures });
    new MutationObserver((changes) => {
      const texts = changes.flatMap(({ target, addedNodes }) => [target, ...addedNodes]);
      for (const { textContent } of texts) {
        const [failure] =
          /.{0,60}\b(failed|not responding|went wrong)\b.{0,60}/i.exec(textContent ?? '') ?? [];
        if (failure) shownFailures.push(failure);
      }
    }).observe(document.body, { childList: true, subtree: true, characterData: true });
  });
  cloud.networkDelay.range = { fromMs: 6000, toMs: 6000 };
  return () => page.evaluate(() => (window as unknown as { shownFailures: string[] }).shownFailures);
}

test('a steak starts on a slow connection and is in the history', async () => {
  await control('DELETE', 'state');
  const page = await openHome();
  const { getHub, moveProbes, see } = await createKitchenControls(page);
  await moveProbes(1, { food: 'steak', place: 'counter' });
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();
  await press('Manual');
  for (const digit of '135') await press(digit);
  await press('Save');
  const before = historyOf(cloud).all().length;
  const listFailures = await slowDown(page);
  await press('Start');
  const next = page.getByText('Place Food On Heat').filter({ visible: true }).first();
  await pressOrAwaitNext(page.getByRole('button', { name: 'Got It' }), next);
  await see('Place Food On Heat');
  await expect.poll(() => historyOf(cloud).all().length).toBe(before + 1);
  expect([(await getHub()).sessions.length, await listFailures()]).toEqual([1, []]);
});

test('a cooker cooks for a recipe on a slow connection', async () => {
  const { page, press, pressThrough, see, seeStep } = await startRecipe('Beef Stew');
  const listFailures = await slowDown(page);
  await press('SELECT A COOKER');
  await page.getByRole('radio', { name: 'Big Pot' }).click();
  await press('Next');
  await pressThrough('STEP 2');
  await see('SLIDE TO SKIP STAGE');
  await control('POST', 'kitchen/appliance', { id: (await findAppliance('cooker')).id, press: 'start' });
  await seeStep('STEP 3');
  expect(await listFailures()).toEqual([]);
});

test('a new cooker joins the Wi-Fi and appears on the Cook Control tab on a slow connection', async () => {
  let listFailures = async (): Promise<string[]> => [];
  const { connect } = await startAddingAppliance('cooker', 'Torvel Cooker', async (page) => {
    listFailures = await slowDown(page);
  });
  await connect(['Get Started!']);
  expect(await listFailures()).toEqual([]);
});
