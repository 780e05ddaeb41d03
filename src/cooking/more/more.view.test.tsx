/*
 * Drives the "more" modal in a browser for a single cooker with the id `D`. `open` renders the app
 * and shows the dialog, and each test then operates the dialog, waits for its promise and checks
 * the payloads of the dispatched actions.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { CookControlMoreListEnum as More } from '@/devices/sharing/cookControlMoreList';
import { closeDialogs } from '@/testing/DialogStage';
import { renderApp } from '@/testing/renderApp';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

afterEach(closeDialogs);

type Variant = Parameters<typeof modalPortal.show<'CookControlMoreModal'>>[1]['variant'];

/**
 * The app has to be rendered before `modalPortal.show`, hence the `await` on `renderApp` first.
 * `isOnWifi` changes only the cooker's connection flag.
 */
async function open(variant: Variant, { isOnWifi = true } = {}) {
  const cooker = {
    category_id: '2',
    is_wifi_connected: isOnWifi,
    device: { model_number: 'TP21-6-WIFI', device_name: 'Pot' },
    manifest: { description: 'Better timers.' },
  };
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: { Device: { uniqueDevices: { D: cooker } } },
  });
  const dialog = modalPortal.show('CookControlMoreModal', { variant, deviceId: 'D' });
  // Filters the recorded actions at the time of the call, so calling it again later also finds
  // actions dispatched in between. Payloads keep the order of dispatch.
  const sent = (type: string) =>
    app.actions
      .filter((action) => action.type === type)
      .map((action) => (action as { payload?: unknown }).payload);
  return { ...app, dialog, sent };
}

const button = (name: string) => page.getByRole('button', { name });

test('a new name has a limited length and only characters that the appliance can show', async () => {
  const { dialog, sent } = await open(More.Rename);
  const field = page.getByPlaceholder('Pot');
  await expect.element(field).toHaveFocus();
  await expect.element(button('Save')).toBeDisabled();
  await field.fill('  ');
  // Leaving the field brings up the message for a blank name; two spaces count as blank.
  await userEvent.tab();
  await expect.element(page.getByText("Name can't be blank.")).toBeVisible();
  // An "é" counts as two, as it does in UTF-8, so this name has 15 × 2 + 1 = 31 and is one over
  // the limit.
  await field.fill(`${'é'.repeat(15)}x`);
  await expect.element(page.getByText('Error: Maximum 30 characters')).toBeVisible();
  await expect.element(button('Save')).toBeDisabled();
  // 15 × 2 = 30 is exactly the limit and is still accepted.
  await field.fill('é'.repeat(15));
  await expect.element(page.getByText('30 / 30 characters remaining')).toBeVisible();
  await field.fill('Sam’s pot');
  await button('Save').click();
  await dialog.promise;
  // The typed name has a curly apostrophe, and the one sent has a straight one.
  expect(sent('DEVICE_SET_DEVICE_NAME')).toEqual([{ deviceId: 'D', name: "Sam's pot" }]);
});

test.each([true, false])('the firmware is only updated over Wi-Fi (%s)', async (isOnWifi) => {
  const { dialog, sent, getScreen } = await open(More.FirmwareUpdate, { isOnWifi });
  await expect.element(page.getByText('Better timers.')).toBeVisible();
  await button('Update').click();
  await dialog.promise;
  // Without Wi-Fi, pressing Update still closes the dialog, but no update command is sent and the
  // app leaves `Main`.
  expect(sent('DEVICE_OTA')).toEqual(isOnWifi ? [{ deviceId: 'D' }] : []);
  // The status request may follow the update command with a delay, so it is polled for. Its
  // payload is the bare id, not an object.
  if (isOnWifi) await vi.waitFor(() => expect(sent('DEVICE_GET_OTA_STATUS')).toEqual(['D']));
  else expect(getScreen()).not.toBe('Main');
});
