import type { Page } from 'playwright';
import { expect } from 'vitest';
import { kitchen, logIn, openSignIn, sam } from './logIn.ts';
import { control, hurryUntil } from './phone.ts';

interface Appliance {
  id: string;
  kind: string;
  whose: string | null;
  isOnline: boolean;
  hasPhone: boolean;
  firmware: string;
}

const getAppliances = async () =>
  ((await (await control('GET', 'kitchen')).json()) as { appliances: Appliance[] }).appliances;
const patience = { timeout: 60_000, interval: 300 };

/** Sam has a new appliance, and his phone looks for it; `prepare` comes before that. */
export async function unpack(kind: string, name: string, prepare?: (page: Page) => Promise<void>) {
  await control('DELETE', 'state');
  const appliances = await getAppliances();
  const { id, firmware } = appliances.find((one) => one.kind === kind && !one.whose) ?? {};
  const change = (changes: object) => control('POST', 'kitchen/appliance', { id, ...changes });
  const find = async () => (await getAppliances()).find((appliance) => appliance.id === id);
  for (const { id: known, whose } of appliances) {
    if (whose) await control('POST', 'kitchen/appliance', { id: known, isInRange: false });
  }
  await change({ isPluggedIn: true });

  const page = await openSignIn({ hasOwnTime: true });
  const press = (label: string | RegExp) =>
    page.getByRole('button', { name: label, exact: true }).filter({ visible: true }).last().click();
  const see = (text: string | RegExp) => page.getByText(text).filter({ visible: true }).last().waitFor();
  const choose = async () => {
    if (kind !== 'hub') await press(name);
    await see(new RegExp(`with ${name}`));
  };
  await logIn(page, sam);
  await kitchen(page).waitFor();
  await prepare?.(page);
  await page.getByRole('button', { name: /^Add/ }).first().click();
  await press(name);
  await choose();

  /** Brings it onto the Wi-Fi, and to the Cook Control tab in the end. */
  async function connect(lastSteps: string[]) {
    await press(/^Kitchen/);
    await page.getByRole('textbox').last().fill('dinnertime');
    await press('Connect');
    await press(/^Update/);
    const update = async () => {
      await control('POST', 'kitchen', { pass: 10 });
      return page.getByRole('button', { name: lastSteps[0] }).isVisible();
    };
    await expect.poll(update, patience).toBe(true);
    for (const step of lastSteps) await press(step);
    await kitchen(page).waitFor();
    // Its card says what the appliance itself tells.
    await page.getByRole('button', { name: new RegExp(`^${name}, (Stand By|Connected)`) }).waitFor();
    const added = await find();
    expect(added).toMatchObject({ whose: sam.email, isOnline: true });
    expect(added?.firmware).not.toBe(firmware);
  }
  return { page, press, see, choose, change, find, connect };
}

/** A new appliance that is lost while it is paired comes to the Cook Control tab in the end. */
export async function addAppliance(kind: string, name: string, lastSteps: string[]) {
  const { page, press, see, choose, change, find, connect } = await unpack(kind, name);
  await change({ isInRange: false });
  // A phone looks for half a minute for what it has lost.
  await hurryUntil(page, /Bluetooth.* failed/i);
  await change({ isInRange: true });
  expect(await find()).toMatchObject({ whose: null, hasPhone: false });

  await press('Try Again');
  await choose();
  await connect(lastSteps);
  return { page, press, see, change };
}
