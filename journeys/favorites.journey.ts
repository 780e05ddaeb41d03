import { expect, test } from 'vitest';
import { createKitchenControls } from './hubKitchen.ts';
import { openHome } from './logIn.ts';
import { control } from './phone.ts';

test("a steak's settings are saved, renamed, and cooked again with two probes", async () => {
  await control('DELETE', 'state');
  const page = await openHome();
  const { getHub, moveProbes, see } = await createKitchenControls(page);
  await moveProbes(2, { food: 'steak', place: 'counter' });
  const press = (name: string | RegExp) =>
    page.getByRole('button', { name, exact: true }).filter({ visible: true }).last().click();
  const write = (text: string) => page.getByRole('textbox').last().fill(text);

  await press('Manual');
  for (const digit of '135') await press(digit);
  await press('Save');
  await press('Save to Favorites');
  await write('Friday Steak');
  await press('Save');
  await page.getByRole('button', { name: 'Remove Favorite' }).waitFor();
  await page.goBack();

  await page.getByRole('tab', { name: 'More' }).click();
  await press('Favorites');
  // Exclude the app's tab bar at the bottom, which also has a "Cook Control" tab.
  const lists = page.getByRole('tablist').filter({ hasNotText: 'Home' });
  await lists.getByRole('tab', { name: 'Cook Control' }).click();
  await press(/^Friday Steak/);
  await press(/^Favorite Name/i);
  await write('Sunday Steak');
  await press('Save');
  await press('Save Changes');
  await see('Saved');

  await press('Select & Set Appliance');
  await page.getByText('Probe 1').last().click();
  await page.getByText('Probe 2').last().click();
  await press('Next');
  await see('Place Food');
  const { probes, sessions } = await getHub();
  expect(sessions).toMatchObject(
    probes.slice(0, 2).map(({ address }) => ({
      probe_address: address,
      name: 'Sunday Steak',
      target_temp: 135,
    })),
  );
});
