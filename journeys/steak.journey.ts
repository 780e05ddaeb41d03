import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { createKitchenControls } from './hubKitchen.ts';
import { getHomeHeading, openHome } from './logIn.ts';
import { changePhones, control, pressOrAwaitNext, withAnimations } from './phone.ts';

test('a steak is followed from set-up to the exported data, also while its hub has no Wi-Fi', async () => {
  await control('DELETE', 'state');
  const page = await openHome(withAnimations);
  const { getHub, changeHub, moveProbes, see, waitFor } = await createKitchenControls(page);
  await moveProbes(1, { food: 'steak', place: 'counter' });

  const press = (name: string | RegExp) => page.getByRole('button', { name }).click();
  async function type(digits: string) {
    for (const digit of digits) await page.getByRole('button', { name: digit, exact: true }).click();
    await page.getByRole('button', { name: 'Save', exact: true }).click();
  }
  await press('Manual');
  await type('135');
  await press(/^Remove From Heat/);
  await type('130');
  await press(/^Rest Time/);
  await type('10');
  await press(/^Flip Notification/);
  await press('Start');
  const next = page.getByText('Place Food On Heat').filter({ visible: true }).first();
  await pressOrAwaitNext(page.getByRole('button', { name: 'Got It' }), next);

  await see('Place Food On Heat');
  await moveProbes(1, { place: 'grill' });
  await see(/^Flip Food at \d+$/);

  // The user leaves the cook's page and returns through a notification.
  await page.goBack();
  await getHomeHeading(page).waitFor();
  const { id, sessions } = await getHub();
  const url = `torvel://devices/thermometer/${id}/sessions/${sessions[0]?.session_id}`;
  await changePhones('push', { title: 'Flip soon', data: { url }, isOpened: true });
  await see(/^Flip Food at \d+$/);
  await waitFor('Tap To Continue');
  await press('Tap To Continue');
  await see('Remove From Heat at 130');

  await changeHub({ isOnWifi: false });
  await see('Hub Disconnected');
  await changeHub({ isOnWifi: true });
  await see('Remove From Heat at 130');

  await waitFor('Tap To Continue');
  await moveProbes(1, { place: 'counter' });
  await press('Tap To Continue');
  await see(/^\d+:\d\d Remaining$/);
  await waitFor('Cook Complete!');

  const [download] = await Promise.all([page.waitForEvent('download'), press('Export')]);
  const lines = (await readFile(await download.path(), 'utf8')).split('\n');
  expect(lines).toContain('Target temperature: 135 (deg F)');
  // Check that the exported file covers the whole cook. It has a line for every five seconds.
  expect(lines.length).toBeGreaterThan(200);

  await press('Finish');
  await getHomeHeading(page).waitFor();
  await expect.poll(async () => (await getHub()).sessions).toEqual([]);
});
