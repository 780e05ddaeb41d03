/*
 * Tests the Bluetooth slice through its actions: apart from the check of the action types, each
 * test starts its own store, dispatches actions and reads the slice back. Comparisons with `toBe`
 * check identity, because the reducer must return the same object when a report or discovery
 * changes nothing. Comparisons with `toEqual` and `toMatchObject` check only the content.
 */
import { expect, test } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { bluetoothActionCreators as actions } from './actions';
import type { BluetoothSliceState } from './types';

/**
 * `slice` is a function because changes replace the state object: a result that was read earlier
 * still shows the state before the next dispatch, which the identity checks rely on.
 */
function startSlice(state: Partial<BluetoothSliceState> = {}) {
  const app = startTestStore({ state: { Bluetooth: state } });
  return { dispatch: app.dispatch, slice: () => app.getState().Bluetooth };
}

test('action types are derived from the names, with a few exceptions', () => {
  // Keys are the creators' names, values their types without the `BLUETOOTH_` prefix. A creator
  // whose type doesn't follow from its name needs an entry here.
  const odd: Record<string, string> = {
    setBtState: 'SET_STATE',
    handleDiscoverPeripheral: 'HANDLE_DISCOVERED_PERIPHERAL',
    handleDisconnectPeripheral: 'UPDATE_DISCONNECTED_PERIPHERAL',
    turnOnBt: 'TURN_ON',
    turnOnBtSuccess: 'TURN_ON_SUCCESS',
    turnOnBtFailed: 'TURN_ON_SUCCESS_FAILED',
    reconnectBtForAll: 'RECONNECT_FOR_ALL',
    registerDevice: 'DEVICE_REGISTER',
    registerDeviceSuccess: 'DEVICE_REGISTER_SUCCESS',
    registerDeviceFailed: 'DEVICE_REGISTER_FAILED',
    registerDeviceAndSubscribe: 'DEVICE_REGISTER_AND_SUBSCRIBE',
    registerDeviceAndSubscribeSuccess: 'DEVICE_REGISTER_AND_SUBSCRIBE_SUCCESS',
    registerDeviceAndSubscribeFailed: 'DEVICE_REGISTER_AND_SUBSCRIBE_FAILED',
    removeAllDevices: 'REMOVE_ALL_DEVICE',
  };
  // Puts an underscore before each capital: `stopReconnectId` becomes `stop_Reconnect_Id`, then
  // `STOP_RECONNECT_ID`.
  const upperSnake = (name: string) => name.replace(/[A-Z]/g, '_$&').toUpperCase();
  const names = Object.keys(actions);
  // The comparison below takes both sides from the same object, so it would still pass if creators
  // went missing. This lower bound catches that.
  expect(names.length).toBeGreaterThanOrEqual(108);
  expect(Object.values(actions).map(({ type }) => type)).toEqual(
    names.map((name) => `BLUETOOTH_${odd[name] ?? upperSnake(name)}`),
  );
});

test('a report updates only its own appliance and doesn’t restore a removed one', () => {
  const hub = { device_id: 'hub', system: { language: 'en', weight_unit: 3 }, registered_list: ['p1', 'p2'] };
  const oven = { device_id: 'oven' };
  // `emptied` has an entry without fields, which must be treated like a missing appliance.
  const { dispatch, slice } = startSlice({ uniqueDevices: { hub, oven, emptied: {} } });
  const before = slice();

  dispatch(actions.updateDevice({ deviceId: 'gone', device: { is_bt_connected: 0 } }));
  dispatch(actions.updateDevice({ deviceId: 'emptied', device: { is_bt_connected: 0 } }));
  // These values equal the stored ones but are new objects, so only a comparison by content can
  // find that nothing has changed.
  dispatch(
    actions.updateDevice({
      deviceId: 'hub',
      device: { system: { weight_unit: 3 }, registered_list: ['p1', 'p2'] },
    }),
  );
  expect(slice()).toBe(before);

  dispatch(
    actions.updateDevice({
      deviceId: 'hub',
      device: { system: { weight_unit: 5 }, registered_list: ['p2'] },
    }),
  );
  dispatch(actions.updateDevice({ deviceId: 'new', device: { device_id: 'new' }, force: true }));
  // Nested records are merged, so `language` stays while `weight_unit` changes from 3 to 5. Lists
  // are replaced, so `p1` disappears.
  expect(slice().uniqueDevices).toEqual({
    hub: { device_id: 'hub', system: { language: 'en', weight_unit: 5 }, registered_list: ['p2'] },
    oven,
    emptied: {},
    new: { device_id: 'new' },
  });
  expect(slice().uniqueDevices.oven).toBe(before.uniqueDevices.oven);
});

test('a discovered peripheral is added to both lists of peripherals, and a repeated discovery changes nothing', () => {
  // Each call builds a new object, as each discovery does, so a repeated one is equal but not
  // identical.
  const found = (rssiLevel: 'HIGH' | 'LOW') => ({ id: 'aa', name: 'Hub', advertisingData: { rssiLevel } });
  const { dispatch, slice } = startSlice();
  dispatch(actions.addPeripheral(found('LOW')));
  const first = slice();
  expect(first).toMatchObject({
    peripherals: { aa: found('LOW') },
    scannedPeripherals: { aa: found('LOW') },
  });

  dispatch(actions.addPeripheral(found('LOW')));
  expect(slice()).toBe(first);

  // The next scan starts with an empty list, while the screens still show the last one.
  dispatch(actions.setBtState({ peripherals: first.scannedPeripherals, scannedPeripherals: {} }));
  // The peripheral is now known in `peripherals` but missing from `scannedPeripherals`. Being
  // known in one list must not keep it out of the other.
  dispatch(actions.addPeripheral(found('LOW')));
  expect(slice().scannedPeripherals).toEqual({ aa: found('LOW') });
  // The stored level is LOW, so HIGH and then LOW are both real changes.
  for (const level of ['HIGH', 'LOW'] as const) {
    dispatch(actions.addPeripheral(found(level)));
    expect(slice().peripherals).toEqual({ aa: found(level) });
  }
});

test('stopping an appliance’s reconnection removes all its entries', () => {
  const { dispatch, slice } = startSlice();
  // Starting doesn't check for duplicates, so `hub` is listed twice and a single stop must remove
  // both entries.
  for (const id of ['hub', 'other', 'hub']) dispatch(actions.startReconnectId(id));
  expect(slice().reconnectDeviceIds).toEqual(['hub', 'other', 'hub']);
  dispatch(actions.stopReconnectId('hub'));
  expect(slice().reconnectDeviceIds).toEqual(['other']);
  dispatch(actions.stopReconnect());
  expect(slice().reconnectDeviceIds).toEqual([]);
});

test('signing out removes the appliances but keeps what the phone knows about peripherals', () => {
  const { dispatch, slice } = startSlice({ btState: 'on', uniqueDevices: { hub: { device_id: 'hub' } } });
  dispatch(actions.mapPeripheralToDevice({ peripheralId: 'aa', deviceId: 'hub' }));
  dispatch(actions.mapPeripheralToDevice({ peripheralId: 'bb', deviceId: 'oven' }));
  dispatch(actions.mapPeripheralToProbeAddress({ peripheralId: 'cc', probeAddress: 'p1' }));
  dispatch(actions.removePeripheralToDeviceMap({ peripheralId: 'bb' }));
  dispatch(actions.removeAllDevices());
  expect(slice()).toMatchObject({
    btState: 'on',
    uniqueDevices: {},
    peripheralToDeviceMap: { aa: 'hub' },
    peripheralToProbeAddressMap: { cc: 'p1' },
  });
});

test('each long operation has its own request state', () => {
  const { dispatch, slice } = startSlice();
  const error = { code: 'unavailabe', message: 'Unavailable' };
  dispatch(actions.turnOnBt());
  dispatch(actions.registerDevice({ deviceId: 'hub' }));
  dispatch(actions.registerDeviceAndSubscribe({ deviceId: 'hub' }));
  // No start was dispatched for this request: a failure alone is enough to fill its state.
  dispatch(actions.scanForDeviceAndConnectFailed(error));
  dispatch(actions.turnOnBtFailed(error));
  // Must not end `registerDeviceAndSubscribe`, which is still loading for the same appliance.
  dispatch(actions.registerDeviceSuccess(true));
  expect(slice()).toMatchObject({
    turnOnBtState: { loading: false, data: null, error },
    registerDeviceState: { loading: false, data: true, error: null },
    registerDeviceAndSubscribeState: { loading: true, data: null, error: null },
    scanForDeviceAndConnectState: { loading: false, data: null, error },
  });
  dispatch(actions.scanForDeviceAndConnectReset());
  expect(slice().scanForDeviceAndConnectState).toEqual({ loading: false, data: null, error: null });
});
