import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { button, openDetails } from './applianceDetails.ts';
import { getHomeHeading } from './logIn.ts';
import { control, openMailLink } from './phone.ts';
import { ann, signUpOnNewPhone } from './signUp.ts';

/** Reads from the app's storage which permission the user has for their only appliance. */
const readRole = (page: Page) =>
  page.evaluate(() => {
    // Look at the latest changes first: they are stored separately from the full record, and are newer.
    const texts = ['persist:Device:changes', 'persist:Device'].map((key) =>
      localStorage.getItem(`torvel/${key}`),
    );
    return /"role\\*":\\*"([A-Z]+)/.exec(texts.join())?.[1];
  });

test('a user requests access to an appliance, gets it, gets more rights and loses it again', async () => {
  await control('DELETE', 'state');
  const guest = await signUpOnNewPhone();
  await openMailLink(ann.email);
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
  await getHomeHeading(guest).waitFor();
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
