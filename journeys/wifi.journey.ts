import { expect, test } from 'vitest';
import { openHome, sam } from './logIn.ts';
import { changePhoneWorld, control, hurryUntil } from './phone.ts';

interface Appliance {
  id: string;
  kind: string;
  whose: string | null;
  isOnline: boolean;
  nextJoin: string;
}

const patience = { timeout: 20_000, interval: 500 };

test('a new cooker gets into the Wi-Fi in the end, whatever goes wrong first', async () => {
  await control('DELETE', 'state');
  const page = await openHome({ hasOwnTime: true });
  const getAppliances = async () =>
    ((await (await control('GET', 'kitchen')).json()) as { appliances: Appliance[] }).appliances;
  const id = (await getAppliances()).find(({ kind, whose }) => kind === 'cooker' && !whose)?.id;
  const getCooker = async () => (await getAppliances()).find((appliance) => appliance.id === id);
  const change = (changes: object) => control('POST', 'kitchen/appliance', { id, ...changes });
  const press = (name: string | RegExp) =>
    page.getByRole('button', { name }).filter({ visible: true }).last().click();
  const see = (text: string | RegExp) => page.getByText(text).filter({ visible: true }).last().waitFor();

  await change({ isPluggedIn: true });
  await changePhoneWorld('url', { url: 'torvel://onboarding?deviceCategory=2' });
  await press(/^Torvel Cooker/);

  await press(/^Kitchen/);
  const password = page.getByPlaceholder('password');
  await password.fill('suppertime');
  await press('Connect');
  await see('Incorrect Password. Please try again!');

  await password.fill('dinnertime');
  await change({ nextJoin: 'noInternet' });
  await press('Connect');
  await see('Cloud Connection Failed.\nPlease try again.');
  await press('Back');

  await change({ nextJoin: 'silence' });
  await press('Connect');
  // The appliance has its order, and now says nothing.
  await expect.poll(async () => (await getCooker())?.nextJoin, patience).toBe('');
  await hurryUntil(page, 'Request timed out');

  await press('Connect');
  await see('CONNECTION SUCCESSFUL');
  expect(await getCooker()).toMatchObject({ whose: sam.email, isOnline: true });
});

test('an appliance moves to another network, and its owner comes back to where that shows', async () => {
  await control('DELETE', 'state');
  const page = await openHome();
  const press = (name: string | RegExp, role: 'button' | 'tab' = 'button') =>
    page.getByRole(role, { name }).filter({ visible: true }).last().click();
  await press('More', 'tab');
  await press(/^Appliances/);
  await press(/^Grill Quill/);
  await press(/^Wi-Fi/);
  await press('Connect to Bluetooth');
  const change = page.getByRole('button', { name: 'Change Wi-Fi Network' });
  await change.waitFor();
  // Where one button took the place of another, a press that follows at once is ignored.
  const openList = async () => {
    if (await change.isVisible()) await change.click();
    return change.isVisible();
  };
  await expect.poll(openList, patience).toBe(false);
  await press(/^Guests/);
  await page.getByText('CONNECTION SUCCESSFUL').waitFor();
  await change.waitFor();
  await page.getByText('Guests').filter({ visible: true }).waitFor();
});
