/*
 * Follows a guided steak recipe with a probe of the simulated hub, from choosing probe and
 * doneness to the shared photo. The test plays both sides: it presses the app's buttons and moves
 * the probe from the counter to the grill and back, which the recipe's steps depend on. At the end
 * the hub must have no session left.
 */
import { expect, test } from 'vitest';
import { startRecipe } from './guidedRecipe.ts';

test('a steak is grilled by recipe to the chosen doneness, and its photo is shared', async () => {
  const { page, press, pressThrough, skipTimer, seeStep, passUntil, reopen, moveProbes, getHub } =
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

  // Some steps end when the probe sends an alert, the others when the user presses a button.
  await reopen(60);
  await passUntil('STEP 7');
  await pressThrough('STEP 8');
  await passUntil('STEP 9');
  await pressThrough('STEP 10');
  await passUntil('STEP 11');
  await moveProbes(1, { place: 'counter' });
  await pressThrough('STEP 12');
  await press('START TIMER');
  await skipTimer('STEP 13');
  await press('END THIS RECIPE');
  await press('Got It');

  await press('Share');
  await press('Open Camera');
  await press('Take a photo');
  // This browser can't share files, so the app downloads the photo instead.
  const photo = page.waitForEvent('download');
  await press('Share');
  // The path comes only when the download is complete, and a failed download rejects here.
  await (await photo).path();
  await press('Exit');
  await press('Exit Guided Cooking');
  await expect.poll(async () => (await getHub()).sessions).toEqual([]);
});
