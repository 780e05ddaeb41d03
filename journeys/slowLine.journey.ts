import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { historyOf } from '../simulator/services/userActivity.ts';
import { startRecipe } from './guidedRecipe.ts';
import { findAppliance, openKitchen } from './hubKitchen.ts';
import { openHome } from './logIn.ts';
import { unpack } from './newAppliance.ts';
import { cloud, control, pressOrMiss } from './phone.ts';

/** From now on each answer takes 6 s. Gives how to hear what the app has called a failure since, if only for a moment. */
async function slowDown(page: Page): Promise<() => Promise<string[]>> {
  await page.evaluate(() => {
    const said: string[] = [];
    Object.assign(window, { said });
    new MutationObserver((changes) => {
      const texts = changes.flatMap(({ target, addedNodes }) => [target, ...addedNodes]);
      for (const { textContent } of texts) {
        const [failure] =
          /.{0,60}\b(failed|not responding|went wrong)\b.{0,60}/i.exec(textContent ?? '') ?? [];
        if (failure) said.push(failure);
      }
    }).observe(document.body, { childList: true, subtree: true, characterData: true });
  });
  cloud.line.pace = { fromMs: 6000, toMs: 6000 };
  return () => page.evaluate(() => (window as unknown as { said: string[] }).said);
}

test('a steak begins on a slow line, and is in the history', async () => {
  await control('DELETE', 'state');
  const page = await openHome();
  const { getHub, moveProbes, see } = await openKitchen(page);
  await moveProbes(1, { food: 'steak', place: 'counter' });
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();
  await press('Manual');
  for (const digit of '135') await press(digit);
  await press('Save');
  const before = historyOf(cloud).all().length;
  const listFailures = await slowDown(page);
  await press('Start');
  const next = page.getByText('Place Food On Heat').filter({ visible: true }).first();
  await pressOrMiss(page.getByRole('button', { name: 'Got It' }), next);
  await see('Place Food On Heat');
  await expect.poll(() => historyOf(cloud).all().length).toBe(before + 1);
  expect([(await getHub()).sessions.length, await listFailures()]).toEqual([1, []]);
});

test('a pot cooks for a recipe on a slow line', async () => {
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

test('a new cooker comes onto the Wi-Fi and to the Cook Control tab on a slow line', async () => {
  let listFailures = async (): Promise<string[]> => [];
  const { connect } = await unpack('cooker', 'Torvel Cooker', async (page) => {
    listFailures = await slowDown(page);
  });
  await connect(['Get Started!']);
  expect(await listFailures()).toEqual([]);
});
