import type { Page } from 'playwright';
import { beforeEach, expect, test } from 'vitest';
import { kitchen, logIn, openHome, openSignIn } from './logIn.ts';
import { control, followMail, openPhone } from './phone.ts';
import { ann, signUp, verification } from './signUp.ts';

beforeEach(async () => {
  await control('DELETE', 'switches');
  await control('DELETE', 'state');
});

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

/** Sam's phone, at the details of one of his appliances. */
async function openDetails(appliance: string): Promise<Page> {
  const page = await openHome();
  await page.getByText('More', { exact: true }).last().click();
  await button(page, 'Appliances').click();
  await button(page, new RegExp(`^${appliance}`))
    .last()
    .click();
  await page.getByText('Share Appliance').waitFor();
  return page;
}

test('an appliance is offered on one phone and accepted on another', async () => {
  const other = await openPhone();
  await signUp(other);
  await verification(other).waitFor();

  const owner = await openDetails('Grill Quill');
  await owner.getByText('Share Appliance').click();
  await owner.getByRole('radio', { name: 'Limited Access' }).click();
  await owner.getByRole('textbox', { name: 'Enter email' }).fill(ann.email);
  await button(owner, 'Send Email Invite').click();
  await owner.getByText('Invite Sent', { exact: true }).waitFor();

  const guest = await openSignIn();
  await logIn(guest);
  await guest.getByRole('heading', { name: "YOU'VE RECEIVED AN INVITE" }).waitFor();
  await guest.getByText(/sam@example\.com wants to share their .*limited access/s).waitFor();
  await button(guest, 'Accept').click();
  await guest.getByRole('heading', { name: "YOU'VE RECEIVED AN INVITE" }).waitFor({ state: 'detached' });
  await owner.getByText('Limited Access', { exact: true }).waitFor();
});

/** What the app lets its user do with the one appliance that it holds. */
const readRole = (page: Page) =>
  page.evaluate(
    () => /"role\\*":\\*"([A-Z]+)/.exec(localStorage.getItem('torvel/persist:Device') ?? '')?.[1],
  );

test('who finds a taken appliance asks for it, gets it, may do more, and loses it while both apps are open', async () => {
  const guest = await openPhone();
  await signUp(guest);
  await verification(guest).waitFor();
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
