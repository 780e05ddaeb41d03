/*
 * Checks `useDeviceStatus` against a table of situations. Each row combines an appliance's record
 * with the condition of the phone and names the expected status. The test body fills in what a row
 * leaves out, builds a store from it, renders the hook once and compares its result.
 */
import { expect, test } from 'vitest';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import type { DeviceRecord } from '@/state/device/types';
import { ClientStatus } from '@/state/wifi/types';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { type ApplianceStatusEnum, useDeviceStatus } from './useDeviceStatus';

/**
 * A record without this field has an unknown connection, which is not the same as 0. While
 * presence is being queried, the unknown one gives "loading" and 0 gives "disconnected".
 */
const onWifi = { is_wifi_connected: true };
/**
 * The update starts when this module loads, so it is still recent when the rows run.
 */
const updating = {
  ota_session: { is_new: true, ota_status: OtaStatus.LOADING, started_at: new Date().toISOString() },
};
/**
 * The ids must match the category constants that the hook compares, because its branches for hubs,
 * cookers and ovens depend on them.
 */
const hub: DeviceRecord = { category_id: '3', device: { model_number: 'TV12-4D-HUB' } };
const cooker: DeviceRecord = { category_id: '2', device: { model_number: 'TP21-6-WIFI' } };
/**
 * Has no `device_state`, which the hook takes as an oven that hasn't reported yet. `oven` adds a
 * state, so it gets past that check.
 */
const newOven: DeviceRecord = { category_id: '4', device: { model_number: 'TV11' } };
const oven = { ...newOven, device_state: DeviceState.STANDBY };
/**
 * Makes a connected cooker "inUse". On an oven it changes nothing, because the hook reads the
 * operating state of cookers alone; the row for an oven on standby relies on that.
 */
const running = { state: { operating_state: 2 } };

interface Phone {
  isOnline?: boolean;
  clientStatus?: ClientStatus;
  /** Whether the app is asking the cloud which appliances are online. */
  isQueryingPresence?: boolean;
  /**
   * Has the same effect as a running query: an unknown connection gives "loading", provided that
   * the client status is `CONNECTED` and no hub is near over Bluetooth.
   */
  isPresenceAwaited?: boolean;
}
const connecting = { clientStatus: ClientStatus.CONNECTING };

// The rows also pin the order of the hook's checks. A firmware update wins over being offline,
// waiting wins over "disconnected", and a silent appliance is "loading" before "inUse" or
// "standBy" is considered. A missing appliance isn't connected, so it is "loading" while the
// client status is `CONNECTING` and "disconnected" otherwise. In each record the later spreads
// win.
test.each<[string, DeviceRecord | undefined, Phone, ApplianceStatusEnum]>([
  ['an offline cooker whose firmware the app updates', { ...cooker, ...updating }, {}, 'firmwareUpdating'],
  [
    'an oven that reports a firmware update',
    { ...oven, device_state: DeviceState.OTA_IN_PROGRESS },
    {},
    'firmwareUpdating',
  ],
  ['an oven that doesn’t report its firmware update', { ...oven, ...onWifi, ...updating }, {}, 'standBy'],
  ['a cooker while the app connects to the cloud', { ...cooker, ...onWifi }, connecting, 'loading'],
  [
    'a hub on Bluetooth while the app connects to the cloud',
    { ...hub, is_bt_connected: true },
    connecting,
    'connected',
  ],
  [
    'a hub on Bluetooth without the internet',
    { ...hub, is_bt_connected: true },
    { isOnline: false },
    'connected',
  ],
  ['a cooker without the internet', { ...cooker, ...onWifi }, { isOnline: false }, 'disconnected'],
  ['a cooker in use', { ...cooker, ...onWifi, ...running }, {}, 'inUse'],
  ['an oven in use', { ...oven, ...onWifi, device_state: DeviceState.COOKING_SESSION_RUNNING }, {}, 'inUse'],
  ['an oven on standby', { ...oven, ...onWifi, ...running }, {}, 'standBy'],
  ['a cooker that hasn’t reported yet', { ...cooker, ...onWifi }, {}, 'loading'],
  ['an oven that hasn’t reported yet', { ...newOven, ...onWifi }, {}, 'loading'],
  ['a cooker whose connection is being checked', cooker, { isQueryingPresence: true }, 'loading'],
  ['a hub whose connection is about to be checked', hub, { isPresenceAwaited: true }, 'loading'],
  [
    'a cooker whose connection can’t be checked without the internet',
    cooker,
    { isPresenceAwaited: true, isOnline: false },
    'disconnected',
  ],
  [
    'a cooker that was offline before its connection is checked',
    { ...cooker, is_wifi_connected: 0 },
    { isQueryingPresence: true },
    'disconnected',
  ],
  ['a missing appliance', undefined, {}, 'disconnected'],
  ['a missing appliance while the app connects to the cloud', undefined, connecting, 'loading'],
])('returns the right status for %s', (_, record, phone, status) => {
  // An empty `phone` means a phone that is online, connected to the cloud and not asking for
  // presence.
  const {
    isOnline = true,
    clientStatus = ClientStatus.CONNECTED,
    isQueryingPresence = false,
    isPresenceAwaited,
  } = phone;
  // An undefined record leaves the map empty, so the selectors look up an id that isn't there.
  const app = startTestStore({
    state: {
      Device: { uniqueDevices: record ? { it: { device_id: 'it', ...record } } : {} },
      Network: { netInfo: { isInternetReachable: isOnline } as never },
      Wifi: {
        clientStatus,
        isPresenceAwaited,
        checkAllDevicesStatusState: { loading: isQueryingPresence } as never,
      },
    },
  });
  expect(renderHook(app, () => useDeviceStatus({ deviceId: 'it' })).current).toBe(status);
});
