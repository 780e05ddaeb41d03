import { expect, test } from 'vitest';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import type { DeviceRecord } from '@/state/device/types';
import { ClientStatus } from '@/state/wifi/types';
import { drawHook } from '@/testing/drawHook';
import { startTestStore } from '@/testing/testStore';
import { type ApplianceStatusEnum, useDeviceStatus } from './useDeviceStatus';

const onWifi = { is_wifi_connected: true };
const updating = {
  ota_session: { is_new: true, ota_status: OtaStatus.LOADING, started_at: new Date().toISOString() },
};
const hub: DeviceRecord = { category_id: '3', device: { model_number: 'TV12-4D-HUB' } };
const cooker: DeviceRecord = { category_id: '2', device: { model_number: 'TP21-6-WIFI' } };
const newOven: DeviceRecord = { category_id: '4', device: { model_number: 'TV11' } };
const oven = { ...newOven, device_state: DeviceState.STANDBY };
const running = { state: { operating_state: 2 } };

interface Phone {
  isOnline?: boolean;
  clientStatus?: ClientStatus;
  /** Whether the cloud is asked which appliances it can reach. */
  isAsking?: boolean;
  isPresenceAwaited?: boolean;
}
const connecting = { clientStatus: ClientStatus.CONNECTING };

test.each<[string, DeviceRecord | undefined, Phone, ApplianceStatusEnum]>([
  ['a cooker that the app updates, also out of reach', { ...cooker, ...updating }, {}, 'firmwareUpdating'],
  [
    'an oven that says so itself',
    { ...oven, device_state: DeviceState.OTA_IN_PROGRESS },
    {},
    'firmwareUpdating',
  ],
  ['an oven that does not', { ...oven, ...onWifi, ...updating }, {}, 'standBy'],
  ['while the cloud is looked for', { ...cooker, ...onWifi }, connecting, 'loading'],
  ['a hub near by needs no cloud', { ...hub, is_bt_connected: true }, connecting, 'connected'],
  ['nor the internet', { ...hub, is_bt_connected: true }, { isOnline: false }, 'connected'],
  ['a cooker does', { ...cooker, ...onWifi }, { isOnline: false }, 'disconnected'],
  ['a cooker at work', { ...cooker, ...onWifi, ...running }, {}, 'inUse'],
  ['an oven at work', { ...oven, ...onWifi, device_state: DeviceState.COOKING_SESSION_RUNNING }, {}, 'inUse'],
  ['an oven at rest', { ...oven, ...onWifi, ...running }, {}, 'standBy'],
  ['a cooker that has yet to report', { ...cooker, ...onWifi }, {}, 'loading'],
  ['an oven that has', { ...newOven, ...onWifi }, {}, 'loading'],
  ['a cooker of which nobody knows whether it is in reach', cooker, { isAsking: true }, 'loading'],
  ['a hub likewise, before the cloud is asked', hub, { isPresenceAwaited: true }, 'loading'],
  ['one without the internet', cooker, { isPresenceAwaited: true, isOnline: false }, 'disconnected'],
  [
    'one that was out of reach before',
    { ...cooker, is_wifi_connected: 0 },
    { isAsking: true },
    'disconnected',
  ],
  ['no appliance', undefined, {}, 'disconnected'],
  ['no appliance yet', undefined, connecting, 'loading'],
])('%s', (_, record, phone, status) => {
  const {
    isOnline = true,
    clientStatus = ClientStatus.CONNECTED,
    isAsking = false,
    isPresenceAwaited,
  } = phone;
  const app = startTestStore({
    state: {
      Device: { uniqueDevices: record ? { it: { device_id: 'it', ...record } } : {} },
      Network: { netInfo: { isInternetReachable: isOnline } as never },
      Wifi: { clientStatus, isPresenceAwaited, checkAllDevicesStatusState: { loading: isAsking } as never },
    },
  });
  expect(drawHook(app, () => useDeviceStatus({ deviceId: 'it' })).current).toBe(status);
});
