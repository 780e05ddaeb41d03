import { expect, inject, test } from 'vitest';
import { openPhone } from './phone.ts';

const address = 'ann@example.com';
const control = (path: string, method = 'GET') =>
  fetch(`${inject('simulatorUrl')}/control/${path}`, { method });

test('whoever has verified the address gets a profile with a photo cut from the gallery', async () => {
  await control('switches', 'DELETE');
  await control('state', 'DELETE');
  const page = await openPhone();
  await page.getByRole('button', { name: 'Sign up with Email' }).click();
  for (const [name, text] of [
    ['First Name', 'Ann'],
    ['Last Name', 'Doe'],
    ['Email', address],
    ['Password', 'secret12'],
  ] as const) {
    await page.getByRole('textbox', { name }).fill(text);
  }
  await page.getByRole('button', { name: 'Sign Up' }).click();
  await page.getByRole('heading', { name: 'Verify Your Email' }).waitFor();
  await expect.poll(async () => (await control(`mail?to=${address}`)).text()).toContain('http');
  const mail = await (await control(`mail?to=${address}`)).text();
  await fetch(/https?:[^\s"\\<]+/.exec(mail)?.[0] ?? '');

  await page.getByRole('heading', { name: 'SET UP PROFILE' }).waitFor();
  const photo = await page.screenshot();
  await page.getByRole('textbox', { name: 'User Name' }).fill('ann.doe');
  await page.getByRole('button', { name: 'Change picture' }).click();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Gallery' }).click();
  await (await chooser).setFiles({ name: 'me.png', mimeType: 'image/png', buffer: photo });
  await page.getByRole('button', { name: 'Rotate left' }).click();
  await page.getByRole('button', { name: 'Choose' }).click();
  await page.getByRole('button', { name: 'Select' }).click();

  const upload = page.waitForResponse(/\/media\/profiles|photo-storage/);
  await page.getByRole('button', { name: 'Save' }).click();
  expect((await upload).status()).toBe(200);
  await page.getByRole('heading', { name: 'SET UP PROFILE' }).waitFor({ state: 'hidden' });
});
