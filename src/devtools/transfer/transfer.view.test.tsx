import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { goBack } from '@/navigation/navigationService';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { deviceActionCreators as device } from '@/state/device/actions';
import { renderApp } from '@/testing/renderApp';

await Promise.all([import('./EnvSpecificMigration'), import('./FileTransfer')]);

const confirmSpy = vi.spyOn(window, 'confirm');

const HUB = '5a3c0de1-7b52-4c1f-8e0a-91b7c2d4e002';
const model_number = 'TV12-4D-HUB';
const hub = { is_bt_connected: 1, device: { model_number, manifest_version: '1.3.0' } };
const features = [{ name: 'file_transfer', model_number, min_app_version: '1.0.0', min_fw_version: '1.0.0' }];

beforeEach(() => page.viewport(390, 844));

const button = (name: string) => page.getByRole('button', { name, exact: true });
const see = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible();

/** Opens the screens on top of each other. */
async function open(...names: ('FileTransfer' | 'EnvSpecificMigration')[]) {
  const app = await renderApp({
    routes: [{ name: 'Main' }, ...names.map((name) => ({ name, params: { deviceId: HUB } }))],
    state: {
      App: { deviceInfo: { APP_VERSION: '1.0.0' } },
      Device: { uniqueDevices: { [HUB]: hub }, featureCompatibilitiesState: { data: features } },
    },
  });
  const getTransfers = () => app.actions.filter(bluetooth.fileTransfer.match).map(({ payload }) => payload);
  const endTransfer = (requestId: unknown) =>
    app.dispatch(
      withMeta(bluetooth.fileTransferSuccess(true), { deviceId: HUB, requestId: requestId as string }),
    );
  const getResets = () => app.actions.filter(device.resetDevice.match).map(({ payload }) => payload);
  return { ...app, getTransfers, endTransfer, getResets };
}

test('an appliance is reset only after confirmation and after this migration’s file has arrived', async () => {
  const app = await open('EnvSpecificMigration');
  await see(/^This will factory reset the device/);
  confirmSpy.mockReturnValueOnce(false);
  await button('Migrate').click();
  expect(app.getTransfers()).toEqual([]);

  confirmSpy.mockReturnValueOnce(true);
  await button('Migrate').click();
  await expect.element(button('Migrating')).toBeDisabled();
  const [{ requestId } = {}] = app.getTransfers();
  expect(app.getTransfers()).toEqual([{ deviceId: HUB, fileName: 'config', requestId }]);
  // Report the end of another screen's transfer. It must not reset this appliance.
  app.endTransfer('another');
  await expect.element(button('Migrate')).toBeEnabled();
  expect(app.getResets()).toEqual([]);

  confirmSpy.mockReturnValueOnce(true);
  await button('Migrate').click();
  await expect.poll(() => app.getTransfers().length).toBe(2);
  app.endTransfer(app.getTransfers()[1]?.requestId);
  await see('Factory Resetting...');
  expect(app.getResets()).toEqual([{ deviceId: HUB, useBTOnly: true, requestId: expect.any(String) }]);
  const { requestId: resetId } = app.getResets()[0] ?? {};
  app.dispatch(
    withMeta(device.resetDeviceFailed(Errors.ServerError.promiseError), {
      deviceId: HUB,
      requestId: resetId,
    }),
  );
  await see('Config file transfer successfully, factory resetting ...');
  await see(/^Server/i);
  expect(app.getResets()).toHaveLength(1);

  // Start a new attempt. It must not show the error of the previous one.
  confirmSpy.mockReturnValueOnce(true);
  await button('Migrate').click();
  await see('Migrating...');
  await see(/^This will factory reset the device/);
  await expect.element(page.getByText(/^Server/i)).not.toBeInTheDocument();

  // After the reset the appliance is in no account. The phone must not connect to it, so that it can be added again.
  app.dispatch(device.deleteDevice(HUB));
  await expect.element(button('Connect to Bluetooth')).toBeDisabled();
});

test('certificates that arrive while the migration screen is open cause no reset', async () => {
  const app = await open('EnvSpecificMigration', 'FileTransfer');
  await button('Rotate certificate').click();
  const [{ requestId } = {}] = app.getTransfers();
  goBack();
  await expect.element(button('Migrate')).toBeDisabled();
  app.endTransfer(requestId);
  await expect.element(button('Migrate')).toBeEnabled();
  await see(/^This will factory reset the device/);
  expect(app.getResets()).toEqual([]);
  expect(app.actions.some(bluetooth.reboot.match)).toBe(false);
});

test('an appliance restarts with new certificates; if it is out of range, it must be connected first', async () => {
  const app = await open('FileTransfer');
  await button('Rotate certificate').click();
  app.endTransfer(app.getTransfers()[0]?.requestId);
  await see('Certificate rotated successfully, rebooting...');
  const reboot = app.actions.find(bluetooth.reboot.match);
  app.dispatch(
    withMeta(bluetooth.rebootSuccess(true), { deviceId: HUB, requestId: reboot?.payload.requestId }),
  );
  app.dispatch(device.updateDevice({ deviceId: HUB, device: { is_bt_connected: 0 } }));
  await see('Please connect to Bluetooth to enable file transfer');
  await button('Connect to Bluetooth').click();
  expect(app.actions.at(-1)).toEqual(bluetooth.scanForDeviceAndConnect({ deviceId: HUB }));
  const failure = Errors.ServerError.promiseError;
  app.dispatch(withMeta(bluetooth.scanForDeviceAndConnectFailed(failure), { deviceId: HUB }));
  await see(/^Server/i);
  // Simulate that the appliance has reconnected.
  app.dispatch(device.updateDevice({ deviceId: HUB, device: { is_bt_connected: 1 } }));
  await expect.element(button('Rotate certificate')).toBeEnabled();
  await expect.element(page.getByText(/^Certificate rotated/)).not.toBeInTheDocument();
  await expect.element(page.getByText(/^Server/i)).not.toBeInTheDocument();
});
