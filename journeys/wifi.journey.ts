import { expect, test } from 'vitest';
import { openHome, sam } from './logIn.ts';
import { advanceClockUntil, changePhones, control } from './phone.ts';

interface Appliance {
  id: string;
  kind: string;
  owner: string | null;
  isOnline: boolean;
  nextJoin: string;
}

const patience = { timeout: 20_000, interval: 500 };

test('a new cooker joins the Wi-Fi after several failed attempts', async () => {
  await control('DELETE', 'state');
  const page = await openHome({ hasOwnTime: true });
  const getAppliances = async () =>
    ((await (await control('GET', 'kitchen')).json()) as { appliances: Appliance[] }).appliances;
  const id = (await getAppliances()).find(({ kind, owner }) => kind === 'cooker' && !owner)?.id;
  const getCooker = async () => (await getAppliances()).find((appliance) => appliance.id === id);
  const change = (changes: object) => control('POST', 'kitchen/appliance', { id, ...changes });
  const press = (name: string | RegExp) =>
    page.getByRole('button', { name }).filter({ visible: true }).last().click();
  const see = (text: string | RegExp) => page.getByText(text).filter({ visible: true }).last().waitFor();

  await change({ isPluggedIn: true });
  await changePhones('url', { url: 'torvel://onboarding?deviceCategory=2' });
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
  // Wait until the cooker has received the command to join the network. The cooker doesn't respond to this command.
  await expect.poll(async () => (await getCooker())?.nextJoin, patience).toBe('');
  await advanceClockUntil(page, 'Request timed out');

  await press('Connect');
  await see('CONNECTION SUCCESSFUL');
  expect(await getCooker()).toMatchObject({ owner: sam.email, isOnline: true });
});

test('an appliance changes its network, and the app returns to the page that shows the new one', async () => {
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
  // Repeat the press until the list of networks is open. The app ignores a press in a place where another button has
  // just been.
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
