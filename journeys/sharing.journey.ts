import { test } from 'vitest';
import { button, openDetails } from './applianceDetails.ts';
import { logIn, openSignIn } from './logIn.ts';
import { control } from './phone.ts';
import { ann, signUpOnNewPhone } from './signUp.ts';

test('an appliance is shared on one phone and accepted on another', async () => {
  await control('DELETE', 'state');
  await signUpOnNewPhone();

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
