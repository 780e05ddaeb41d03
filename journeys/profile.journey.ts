import { expect, test } from 'vitest';
import { control, openMailLink, openPhone } from './phone.ts';
import { ann, signUp, verification } from './signUp.ts';

test('a user with a verified email address creates a profile with a cropped photo from the gallery', async () => {
  await control('DELETE', 'switches');
  await control('DELETE', 'state');
  const page = await openPhone();
  await signUp(page);
  await verification(page).waitFor();
  await openMailLink(ann.email);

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
