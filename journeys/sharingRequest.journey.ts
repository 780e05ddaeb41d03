import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { button, openDetails } from './applianceDetails.ts';
import { kitchen } from './logIn.ts';
import { control, followMail } from './phone.ts';
import { ann, signUpElsewhere } from './signUp.ts';

/** What the app lets its user do with the one appliance that it holds. */
const readRole = (page: Page) =>
  page.evaluate(() => {
    // What has changed since the record was written has the last word.
    const texts = ['persist:Device:changes', 'persist:Device'].map((key) =>
      localStorage.getItem(`torvel/${key}`),
    );
    return /"role\\*":\\*"([A-Z]+)/.exec(texts.join())?.[1];
  });

test('a person who finds a taken appliance asks for it, gets it, may do more, and loses it while both apps are open', async () => {
  await control('DELETE', 'state');
  const guest = await signUpElsewhere();
  await followMail(ann.email);
  await button(guest, 'Not Now').click();
  await button(guest, 'Torvel Quill').click();
  await button(guest, 'Request Access').click();
  await guest.getByText('SHARE REQUEST SENT').waitFor();

  const owner = await openDetails('Grill Quill');
  await owner.getByText('Requested').waitFor();
  const openShare = () => owner.getByText(ann.email).first().click();
  await openShare();
  await owner.getByRole('radio', { name: 'Limited Access' }).click();
  await button(owner, 'Approve').click();
  await kitchen(guest).waitFor();
  await guest.getByText('Grill Quill').first().waitFor();
  await expect.poll(() => readRole(guest)).toBe('VIEW');

  await owner.getByText('Limited Access', { exact: true }).waitFor();
  await openShare();
  await owner.getByRole('radio', { name: 'Full Access' }).click();
  await button(owner, 'Save').click();
  await expect.poll(() => readRole(guest)).toBe('CONTROL');

  await owner.getByText('Full Access', { exact: true }).waitFor();
  await openShare();
  await button(owner, 'Revoke Access').click();
  await owner.getByRole('button', { name: 'Remove', exact: true }).click();
  await guest.getByText('Grill Quill').first().waitFor({ state: 'detached' });
  await owner.getByText(ann.email).first().waitFor({ state: 'detached' });
  const deregistrations = await control('GET', 'requests?path=/devices/deregister');
  expect(await deregistrations.json()).toEqual([]);
});
