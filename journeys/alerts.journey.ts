import { test } from 'vitest';
import { findAppliance } from './hubKitchen.ts';
import { openHome } from './logIn.ts';
import { control } from './phone.ts';

test('what goes wrong with a cooker shows over any screen, one alert after the other', async () => {
  await control('DELETE', 'state');
  const page = await openHome();

  const { id } = await findAppliance('cooker');
  const change = (changes: object) => control('POST', 'kitchen/appliance', { id, ...changes });
  const liquid = page.getByRole('heading', { name: 'Not Enough Liquid' });
  // It is news only to an app that has heard of the cooker before.
  await page.getByRole('button', { name: 'Big Pot, Stand By' }).waitFor();
  await change({ warning: 10 });
  await liquid.waitFor();

  await change({ error: 4 });
  // The cooker rests: there is no cook to go on with.
  await page.getByRole('button', { name: 'Got it' }).click();
  await page.getByRole('heading', { name: 'Temperature Sensor Failure' }).waitFor();
  await liquid.waitFor({ state: 'hidden' });
});
