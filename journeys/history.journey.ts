/*
 * Repeats two past cooks from the cooking history: a broth on the cooker and a steak with a probe.
 * Each is started through the app and then checked in the simulator's state, which shows what
 * really reached the appliance. The broth is also downloaded to the cooker first, which must not
 * start it.
 */
import { expect, test } from 'vitest';
import { type Appliance, createKitchenControls, findAppliance } from './hubKitchen.ts';
import { openHome } from './logIn.ts';
import { control } from './phone.ts';

interface Cooker extends Appliance {
  state: string;
  cook: Record<string, unknown>;
}

test('a past broth is saved on the cooker and cooked again, a past steak with another probe', async () => {
  await control('DELETE', 'state');
  const page = await openHome();
  const { getHub, moveProbes, see } = await createKitchenControls(page);
  // Both probes get a steak, so the second one has food when it is chosen later.
  await moveProbes(2, { food: 'steak', place: 'counter' });
  const getCooker = () => findAppliance<Cooker>('cooker');
  const press = (name: string | RegExp) =>
    page.getByRole('button', { name }).filter({ visible: true }).last().click();
  async function openHistory() {
    await page.getByRole('tab', { name: 'More' }).click();
    await press(/^Cooking History/);
  }
  async function choose(name: string) {
    await page.getByText(name, { exact: true }).filter({ visible: true }).last().click();
    await press('Next');
  }

  await openHistory();
  // The lookahead leaves out buttons whose names begin with 'Delete' but hold the cook's name,
  // too.
  await press(/^(?!Delete).*Sunday Broth/);
  await press('Add to favorites');
  await press('Download to Appliance');
  await page.getByRole('textbox').last().fill('Broth for All');
  await press('Save');
  await choose('Big Pot');
  await see('Downloaded Successfully');
  expect((await getCooker()).state).toBe('standby');
  await page.keyboard.press('Escape');

  // Repeat a cook that had a delay of two hours. The repeated cook must start at once.
  await press('Make it again');
  await choose('Big Pot');
  await see('Press Start/Stop on Cooker');
  const { id, cook } = await getCooker();
  expect(cook).toMatchObject({ name: 'Sunday Broth', cooking_time: 5400, delay_time: 0 });
  await control('POST', 'kitchen/appliance', { id, press: 'start' });
  await see('Building Pressure');

  await openHistory();
  await see('Today');
  await press(/^(?!Delete).*Ribeye Steak \(Medium Rare\)/);
  await see('Peak Temperature');
  await press('Make it again');
  await choose('Probe 2');
  await see('TARGET TEMPERATURE');
  await press('Set');
  await see('Place Food On Heat');
  const { probes, sessions } = await getHub();
  // Index 1 is Probe 2. toMatchObject also compares the length of arrays, so exactly one session
  // may exist.
  expect(sessions).toMatchObject([
    { probe_address: probes[1]?.address, name: 'Ribeye Steak', target_temp: 130 },
  ]);
});
