import { expect, test } from 'vitest';
import { kitchen, logIn, openSignIn, sam } from './logIn.ts';
import { control } from './phone.ts';

interface Appliance {
  id: string;
  kind: string;
  whose: string | null;
}

test('what goes wrong with a cooker shows over any screen, one alert after the other', async () => {
  await control('DELETE', 'state');
  const page = await openSignIn();
  await logIn(page, sam);
  await kitchen(page).waitFor();

  const { appliances } = (await (await control('GET', 'kitchen')).json()) as { appliances: Appliance[] };
  const cooker = appliances.find(({ kind, whose }) => kind === 'cooker' && whose === sam.email);
  const change = (changes: object) => control('POST', 'kitchen/appliance', { id: cooker?.id, ...changes });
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
  await page.getByRole('button', { name: 'Resume Cooking' }).click();
  await page.getByRole('heading', { name: 'Temperature Sensor Failure' }).waitFor();
  await liquid.waitFor({ state: 'hidden' });
});
