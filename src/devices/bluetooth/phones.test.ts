/*
 * Plays through connection losses and recoveries between an app and simulated appliances, running
 * each scenario once as Android and once as iOS. A test opens its own kitchen, then changes the
 * hub or the radio, or dispatches actions as the app would. It awaits `pass` before checking the
 * store, because the effects of such a change are not expected at once. `record()` is called anew
 * for each check rather than kept from an earlier step.
 */
import { expect, test } from 'vitest';
import { getStore } from '@/state/access/store';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { btStateSelector } from '@/state/bluetooth/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { openBluetoothKitchen, PROBE } from '@/testing/bluetoothKitchen';
import type { PhoneSystem } from '@/testing/phoneBluetooth';
import { COOKER, HUB } from '../../../simulator/services/appliances';

const systems: PhoneSystem[] = ['android', 'ios'];

test.each(systems)(
  '%s: a hub cooks, and reconnects after it was out of reach or Bluetooth was off',
  async (system) => {
    const { dispatch, getState, hub, cloud, pass, record } = await openBluetoothKitchen({ system });
    const values = [{ probe_address: PROBE, target_temp: 135, cooking_category: 2 }];
    dispatch(
      actions.writeCommand({ deviceId: HUB, service: 'thermometer', command: 'start-session', values }),
    );
    await pass(10);
    // Exactly one process may exist, under the id of the hub's first session. If the hub had no
    // session, the expected list would be `[undefined]`, which no object key equals, so the test
    // would still fail.
    expect(Object.keys(getState().Process.uniqueProcesses)).toEqual([hub.sessions[0]?.id]);

    hub.setConnectivity({ isInRange: false });
    await pass(8);
    // Without this check, the 1 expected further down could come from a connection that never
    // dropped.
    expect(record()?.is_bt_connected).toBe(0);
    hub.setConnectivity({ isInRange: true });
    await pass(40);
    expect(record()?.is_bt_connected).toBe(1);
    cloud.radio.change({ adapter: 'off' });
    await pass(1);
    expect(record()?.is_bt_connected).toBe(0);
    cloud.radio.change({ adapter: 'on' });
    await pass(10);
    expect(record()?.is_bt_connected).toBe(1);
  },
);

test.each(systems)(
  '%s: switching Bluetooth off and on reconnects a hub that was out of reach',
  async (system) => {
    const { cloud, hub, pass, record } = await openBluetoothKitchen({ system });
    hub.setConnectivity({ isInRange: false });
    await pass(12);
    cloud.radio.change({ adapter: 'off' });
    await pass(1);
    // The hub comes back while the adapter is still off, so the reconnection can only follow the
    // switch back on.
    hub.setConnectivity({ isInRange: true });
    cloud.radio.change({ adapter: 'on' });
    await pass(10);
    expect(record()?.is_bt_connected).toBe(1);
  },
);

test.each(systems)(
  '%s: a connection that the app doesn’t know is closed and opened again',
  async (system) => {
    const { dispatch, getState, pass, record } = await openBluetoothKitchen({ system });
    // Marks the hub as disconnected in both the Bluetooth and the device state, without touching
    // the simulated hub itself.
    const disconnectedHub = { deviceId: HUB, device: { is_bt_connected: 0 } };
    dispatch(actions.updateDevice(disconnectedHub));
    dispatch(deviceActionCreators.updateDevice(disconnectedHub));
    const { peripheral = { id: '' } } = getState().Bluetooth.uniqueDevices[HUB] ?? {};
    dispatch(actions.connect({ peripheral, isReconnect: true }));
    await pass(10);
    expect(getState().Bluetooth.connectState).toMatchObject({ loading: false, error: null });
    expect(record()?.is_bt_connected).toBe(1);
  },
);

test.each(systems)('%s: the app doesn’t keep trying to reconnect a hub that was reset', async (system) => {
  const { dispatch, hub, pass, record, times } = await openBluetoothKitchen({ system });
  hub.reset();
  await pass(2);
  dispatch(actions.read({ deviceId: HUB, updates: ['volume'] }));
  await pass(10);
  expect(record()).toMatchObject({ is_bt_connected: 0, should_bt_reconnect: false });
  // Counted only after the state has settled, so earlier attempts are allowed. If there were 2 by
  // now, there must still be 2 after the long wait.
  const attempts = times(actions.connect);
  await pass(60);
  expect(times(actions.connect)).toBe(attempts);
});

test.each(systems)('%s: two appliances can be connected at the same time', async (system) => {
  const { dispatch, getState, cloud, pass } = await openBluetoothKitchen({ system, isConnected: false });
  cloud.kitchen.assignOwner(COOKER, 'ann');
  const cooker = { device_id: COOKER, category_id: '2', device: { model_number: 'TP21-6-WIFI' } };
  dispatch(deviceActionCreators.updateDevice({ deviceId: COOKER, device: cooker, force: true }));
  dispatch(actions.scan({ scanDevice: true }));
  await pass(5);
  const found = Object.values(btStateSelector(getStore().getState()).peripherals).filter(
    ({ advertisingData }) => [HUB, COOKER].includes(advertisingData?.device_id ?? ''),
  );
  dispatch(actions.stopScan());
  // Both requests go out with no `pass` between them, so the second doesn't wait for the first to
  // finish. An appliance that the scan missed gets no request, and the last check then fails.
  for (const peripheral of found) dispatch(actions.connect({ peripheral }));
  await pass(10);
  const { uniqueDevices } = getState().Device;
  expect([HUB, COOKER].map((id) => uniqueDevices[id]?.is_bt_connected)).toEqual([1, 1]);
});
