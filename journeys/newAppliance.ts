import type { Page } from 'playwright';
import { expect } from 'vitest';
import { getHomeHeading, logIn, openSignIn, sam } from './logIn.ts';
import { advanceClockUntil, control } from './phone.ts';

interface Appliance {
  id: string;
  kind: string;
  owner: string | null;
  isOnline: boolean;
  hasPhone: boolean;
  firmware: string;
}

const getAppliances = async () =>
  ((await (await control('GET', 'kitchen')).json()) as { appliances: Appliance[] }).appliances;
const patience = { timeout: 60_000, interval: 300 };

/**
 * Plugs in Sam's new appliance and starts adding it in the app. `prepare` is called just before the app searches for
 * appliances.
 */
export async function startAddingAppliance(
  kind: string,
  name: string,
  prepare?: (page: Page) => Promise<void>,
) {
  await control('DELETE', 'state');
  const appliances = await getAppliances();
  const { id, firmware } = appliances.find((one) => one.kind === kind && !one.owner) ?? {};
  const change = (changes: object) => control('POST', 'kitchen/appliance', { id, ...changes });
  const find = async () => (await getAppliances()).find((appliance) => appliance.id === id);
  for (const { id: known, owner } of appliances) {
    if (owner) await control('POST', 'kitchen/appliance', { id: known, isInRange: false });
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
  await getHomeHeading(page).waitFor();
  await prepare?.(page);
  await page.getByRole('button', { name: /^Add/ }).first().click();
  await press(name);
  await choose();

  /** Connects the appliance to the Wi-Fi and goes through the last pages, up to the Cook Control tab. */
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
    await getHomeHeading(page).waitFor();
    // Wait until the appliance's card shows a status, which comes from the appliance's own reports.
    await page.getByRole('button', { name: new RegExp(`^${name}, (Stand By|Connected)`) }).waitFor();
    const added = await find();
    expect(added).toMatchObject({ owner: sam.email, isOnline: true });
    expect(added?.firmware).not.toBe(firmware);
  }
  return { page, press, see, choose, change, find, connect };
}

/** Adds a new appliance whose Bluetooth connection is lost during pairing, and ends on the Cook Control tab. */
export async function addAppliance(kind: string, name: string, lastSteps: string[]) {
  const { page, press, see, choose, change, find, connect } = await startAddingAppliance(kind, name);
  await change({ isInRange: false });
  // Skip the half minute in which the app searches for the disconnected appliance before it reports the failure.
  await advanceClockUntil(page, /Bluetooth.* failed/i);
  await change({ isInRange: true });
  expect(await find()).toMatchObject({ owner: null, hasPhone: false });

  await press('Try Again');
  await choose();
  await connect(lastSteps);
  return { page, press, see, change };
}
