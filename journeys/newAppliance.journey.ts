/*
 * Adds each kind of new appliance to Sam's account in the app, from plugging it in to its card on
 * the home page. The simulator's state is read before and after, and the same appliance must then
 * belong to Sam and have other firmware. The kitchen's time is moved on while the firmware is
 * updated.
 */
import { expect, test } from 'vitest';
import { kitchen, logIn, openSignIn, sam } from './logIn.ts';
import { control } from './phone.ts';

interface Appliance {
  id: string;
  kind: string;
  whose: string | null;
  firmware: string;
}

// `last` holds the buttons of the final pages in order; the first one also marks the end of the
// update.
test.each([
  { kind: 'cooker', name: 'Torvel Cooker', last: ['Get Started!'], card: 'Torvel Cooker, Stand By' },
  { kind: 'hub', name: 'Torvel Quill', last: ['Not now', 'Not Now'], card: 'Torvel Quill, Connected' },
  { kind: 'oven', name: 'Torvel MiniOven', last: ['Get Started!'], card: 'Torvel MiniOven, Stand By' },
])(
  'a new $kind comes out of its box, gets its firmware and is ready to cook',
  {
    timeout: 180_000,
  },
  async ({ kind, name, last, card }) => {
    await control('DELETE', 'state');
    const page = await openSignIn();
    await logIn(page, sam);
    await kitchen(page).waitFor();
    const getAppliances = async () =>
      ((await (await control('GET', 'kitchen')).json()) as { appliances: Appliance[] }).appliances;
    const before = (await getAppliances()).find((appliance) => appliance.kind === kind && !appliance.whose);
    // Exact matching respects case, which keeps the hub's 'Not now' and 'Not Now' apart.
    const button = (label: string | RegExp) =>
      page.getByRole('button', { name: label, exact: true }).filter({ visible: true }).last();

    await control('POST', 'kitchen/appliance', { id: before?.id, isPluggedIn: true });
    await button('Add Appliance').click();
    await button(name).click();
    // A hub is taken from close by; the others are chosen by the name on their display.
    if (kind !== 'hub') {
      await page.getByText(/^(Searching|Scanning) for /).waitFor();
      await button(name).click();
    }

    await button(/^Kitchen/).click();
    await page.getByPlaceholder('password').fill('dinnertime');
    await button('Connect').click();
    await button('Update Firmware').click();
    const [first = ''] = last;
    const isUpdated = async () => {
      // Each poll passes 10 more seconds, so the update gets at most about 120 polls, or 20
      // minutes of the kitchen's time.
      await control('POST', 'kitchen', { pass: 10 });
      return button(first).isVisible();
    };
    await expect.poll(isUpdated, { timeout: 60_000, interval: 500 }).toBe(true);
    for (const label of last) await button(label).click();

    await kitchen(page).waitFor();
    await button(card).waitFor();
    const after = (await getAppliances()).find(({ id }) => id === before?.id);
    expect(after?.whose).toBe(sam.email);
    expect(after?.firmware).not.toBe(before?.firmware);
  },
);
