/*
 * Renders the app with a signed-in user on `Main`, opens a drawer through `modalPortal` and
 * operates it as a user would. The results are read from the dispatched actions, the stack of root
 * screens and the presence of a dialog.
 */
import { View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { authActionCreators as auth } from '@/state/auth/actions';
import { renderApp } from '@/testing/renderApp';
import { replaceScreens } from '@/testing/replaceScreens';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const user = { user_id: 'U1', email: 'ann@example.com' };
/**
 * A function, so that `expect.poll` can query the page again until the dialog has gone.
 */
const isClosed = () => page.getByRole('dialog').query() === null;

test('a new user enters a first and a last name, and the drawer closes before the service has saved them', async () => {
  const app = await renderApp({ routes: [{ name: 'Main' }], state: { Auth: { user } } });
  modalPortal.show('SetNameDrawer');
  const save = page.getByRole('button', { name: 'Save' });
  await page.getByRole('textbox', { name: 'First name' }).fill(' Ann ');
  await expect.element(save).toBeDisabled();
  await page.getByRole('textbox', { name: 'Last name' }).fill('Doe');
  await save.click();
  // The spaces typed around "Ann" must not reach the action.
  expect(app.actions.at(-1)).toEqual(auth.updateUser({ firstName: 'Ann', lastName: 'Doe' }));
  // The test dispatches no answer from the service, so the drawer can't have waited for one.
  await expect.poll(isClosed).toBe(true);
});

test.each([
  ['replaces all screens', 'open', '2026-01-16T13:59:59-05:00', ['WriteUs']],
  ['opens above the current screen', 'closed', '2026-01-16T14:00:00-05:00', ['Main', 'WriteUs']],
])('the page for contacting support %s while the office is %s', async (_, _office, time, screens) => {
  // The two times are one second apart, on either side of 14:00 at UTC-5, where the office closes.
  vi.spyOn(Date, 'now').mockReturnValue(Date.parse(time));
  replaceScreens({ WriteUs: View });
  const app = await renderApp({ routes: [{ name: 'Main' }], state: { Auth: { user } } });
  modalPortal.show('TroubleshootEmailDrawer');
  await page.getByRole('link', { name: 'Contact Support' }).click();
  await expect.poll(app.getRootScreens).toEqual(screens);
  await expect.poll(isClosed).toBe(true);
});
