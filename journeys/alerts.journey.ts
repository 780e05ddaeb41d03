import { test } from 'vitest';
import { findAppliance } from './hubKitchen.ts';
import { openHome } from './logIn.ts';
import { control } from './phone.ts';

test('warnings and errors of a cooker open over any screen, one after the other', async () => {
  await control('DELETE', 'state');
  const page = await openHome();

  const { id } = await findAppliance('cooker');
  const change = (changes: object) => control('POST', 'kitchen/appliance', { id, ...changes });
  const liquid = page.getByRole('heading', { name: 'Not Enough Liquid' });
  // Wait for the cooker's first report: the app only alerts about changes since then.
  await page.getByRole('button', { name: 'Big Pot, Stand By' }).waitFor();
  await change({ warning: 10 });
  await liquid.waitFor();

  await change({ error: 4 });
  // The cooker has no cook, so the only button is "Got it".
  await page.getByRole('button', { name: 'Got it' }).click();
  await page.getByRole('heading', { name: 'Temperature Sensor Failure' }).waitFor();
  await liquid.waitFor({ state: 'hidden' });
});
