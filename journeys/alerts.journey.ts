import { expect, test } from 'vitest';
import { findAppliance } from './hubKitchen.ts';
import { openHome } from './logIn.ts';
import { control } from './phone.ts';

test('what goes wrong with a cooker shows over any screen, one alert after the other', async () => {
  await control('DELETE', 'state');
  const page = await openHome();

  const { id } = await findAppliance('cooker');
  const change = (changes: object) => control('POST', 'kitchen/appliance', { id, ...changes });
  const liquid = page.getByRole('heading', { name: 'Not Enough Liquid' });
  let warning = 0;
  // It is news only to an app that has heard of the cooker before.
  const warn = async () => {
    if (await liquid.isVisible()) return true;
    warning = 10 - warning;
    await change({ warning });
  };
  await expect.poll(warn, { timeout: 40_000, interval: 3000 }).toBe(true);

  await change({ error: 4 });
  // The cooker rests: there is no cook to go on with.
  await page.getByRole('button', { name: 'Got it' }).click();
  await page.getByRole('heading', { name: 'Temperature Sensor Failure' }).waitFor();
  await liquid.waitFor({ state: 'hidden' });
});
