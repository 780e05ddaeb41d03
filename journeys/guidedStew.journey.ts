/*
 * Cooks a stew by guided recipe on the simulated cooker, through pressure cooking, steaming and
 * keeping warm. For each of these the app only sends the cook, and the test then presses the
 * cooker's own start key through the simulator. In between, the app is closed for a quarter of an
 * hour and has to come back at the stage the cooker has reached meanwhile.
 */
import { expect, test } from 'vitest';
import { startRecipe } from './guidedRecipe.ts';
import { type Appliance, findAppliance } from './hubKitchen.ts';
import { control } from './phone.ts';

interface Cooker extends Appliance {
  state: string;
}

test('a stew is cooked by recipe from the first step to the last, also while the app is closed', async () => {
  const { page, press, pressThrough, skipTimer, see, seeStep, passUntil, reopen } =
    await startRecipe('Beef Stew');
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
  await skipTimer('STEP 4');
  await pressThrough('STEP 5', 'STEP 6');
  // The app has already sent the cook to the cooker. It starts when the user presses Start on the cooker.
  await see('SLIDE TO SKIP STAGE');
  await pressKey();
  await seeStep('BUILDING PRESSURE');

  await reopen(15 * 60);
  await seeStep('PRESSURE COOKING');
  await passUntil('PRESSURE RELEASING');
  await passUntil('STEP 7');
  await pressThrough('STEP 8', 'STEP 9');
  await press('SET UNIT');
  // The key is pressed after this state is seen, so that it can't overtake the app's command.
  await seeCooker('pending');
  await pressKey();
  await seeStep('STEAMING');
  await passUntil('STEP 10');
  // Either label may end the step here.
  await press(/^(NEXT|END THIS RECIPE)$/);
  await press('Got It');
  await press('KEEP WARM');
  await seeCooker('pending');
  await pressKey();
  await see(/KEEPING\s+WARM/);
  await press('STOP & EXIT GUIDED COOKING');
  await seeCooker('standby');
});
