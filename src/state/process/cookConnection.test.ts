/*
 * Checks how the state of the phone, the cloud, the appliance and the probe leads to one
 * connection result for a cook. `kitchen` builds a store from a few facts, with everything
 * connected unless a fact says otherwise. The table runs the same facts for a hub with a probe and
 * for an oven, because the two can differ. The last tests cover a docked probe and the strictness
 * of the record types.
 */
import { expect, test } from 'vitest';
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import type { slices } from '@/state/slices';
import { initialExclusionState } from '@/state/wifi/exclusion';
import { startTestStore } from '@/testing/testStore';
import { cookConnectionSelector, isCookConnectedSelector } from './cookConnection';
import type { CookProcess } from './types';

/**
 * The facts that a row changes. Those left out take the defaults in `kitchen`, which describe a
 * working connection.
 */
interface Kitchen {
  /**
   * Replaces the default link as a whole. An empty object therefore leaves `is_wifi_connected`
   * undefined, which means unknown, while 0 means offline.
   */
  link?: DeviceRecord;
  probe?: ProbeRecord;
  warning?: number;
  isOnline?: boolean;
  isReturning?: boolean;
  clientStatus?: 'connected' | 'disconnected';
  isPresenceAwaited?: boolean;
  hasTimeDrift?: boolean;
  isExcluded?: boolean;
}

const onWifi = { is_wifi_connected: 1 };
const offline = { is_wifi_connected: 0 };
const onBluetooth = { is_wifi_connected: 0, is_bt_connected: 1 };
/**
 * `as const` keeps `clientStatus` a literal type. As a plain string it wouldn't fit `Kitchen`.
 */
const phoneOffline = { isOnline: false, clientStatus: 'disconnected' } as const;
/**
 * The internet is reachable again by default here, but the cloud client isn't connected yet.
 */
const returning = { isReturning: true, clientStatus: 'disconnected' } as const;

function kitchen(model_number: string, { link = onWifi, isOnline = true, ...facts }: Kitchen) {
  const { probe = { is_active: true }, warning, hasTimeDrift = false } = facts;
  const { clientStatus = 'connected', isPresenceAwaited, isReturning, isExcluded } = facts;
  // The excluded id has to match the key `home` in `uniqueDevices`, because the selector looks for
  // the cook's device id in this list.
  const exclusionState = { ...initialExclusionState, excludedDeviceIds: isExcluded ? ['home'] : [] };
  const { getState } = startTestStore<typeof slices>({
    state: {
      App: { hasTimeDrift },
      Device: {
        uniqueDevices: { home: { device: { model_number }, docked_list: ['docked'], ...link } },
        accessories: { probes: { p1: probe, docked: { dock_number: 1 } } },
      },
      Network: { netInfo: { isInternetReachable: isOnline } as never, isReturning },
      Process: { uniqueProcesses: { s1: { probe_address: 'p1', operating_warning: warning } } },
      Wifi: { clientStatus, isPresenceAwaited, exclusionState },
    },
  });
  return getState();
}

// The last two columns are the expected results for the hub and the oven. Several rows combine two
// problems to fix which one wins. With `offline` and `returning`, for example, the internet is
// reachable and Wi-Fi is 0, so `applianceLost` is returned before reconnecting is considered. With
// Wi-Fi at 1, the same return gives `phoneOffline`. A lost probe is looked at only while the hub
// is reachable, so a hub that is offline as well gives `applianceLost`.
test.each<[string, Kitchen, hub: string, oven: string]>([
  ['everything is connected', {}, 'connected', 'connected'],
  [
    'the cloud hasn’t reported yet which appliances are online',
    { link: {}, isPresenceAwaited: true },
    'awaited',
    'awaited',
  ],
  [
    'the phone is offline, before the cloud has reported which appliances are online',
    { link: {}, isPresenceAwaited: true, ...phoneOffline },
    'phoneOffline',
    'phoneOffline',
  ],
  ['the phone is offline', phoneOffline, 'phoneOffline', 'phoneOffline'],
  [
    'the phone is offline, but near the appliance',
    { link: onBluetooth, ...phoneOffline },
    'connected',
    'phoneOffline',
  ],
  ['the phone has just come back online', returning, 'phoneOffline', 'phoneOffline'],
  [
    'the phone has just come back online, and the appliance has no power',
    { link: offline, ...returning },
    'applianceLost',
    'applianceLost',
  ],
  ['only the cloud is unavailable', { clientStatus: 'disconnected' }, 'cloudLost', 'cloudLost'],
  ["the phone's clock is wrong", { ...phoneOffline, hasTimeDrift: true }, 'cloudLost', 'cloudLost'],
  ['the appliance has no power', { link: offline }, 'applianceLost', 'applianceLost'],
  [
    'the appliance is excluded from the cloud connection',
    { link: offline, isExcluded: true },
    'cloudLost',
    'cloudLost',
  ],
  ['the probe has stopped reporting', { probe: { is_active: false } }, 'probeLost', 'connected'],
  [
    'the hub has lost the connection to the probe',
    { warning: OPERATING_WARNING.SENSOR_LOST_COMM },
    'probeLost',
    'connected',
  ],
  [
    'both the probe and its hub are offline',
    { link: offline, probe: { is_active: false } },
    'applianceLost',
    'applianceLost',
  ],
])('the connection to a cook while %s', (_, conditions, hubLink, ovenLink) => {
  const hub = { deviceId: 'home', probeAddress: 'p1' };
  const selectLink = (model: string, cook: Parameters<typeof cookConnectionSelector>[1]) => {
    const state = kitchen(model, conditions);
    const link = cookConnectionSelector(state, cook);
    // Checks the yes-or-no selector in each row too. `awaited` counts as connected, so that a cook
    // doesn't look disconnected before the cloud has reported.
    expect(isCookConnectedSelector(state, cook)).toBe(link === 'connected' || link === 'awaited');
    return link;
  };
  // The probe address makes the selector use the hub's own reachability check, which is why
  // Bluetooth is enough here when the phone is offline.
  expect(selectLink('TV12-3C-HUB', hub)).toBe(hubLink);
  // Without a probe address, the general reachability check applies and a lost probe has no
  // effect.
  expect(selectLink('TV11', { deviceId: 'home' })).toBe(ovenLink);
});

test('a probe that charges in its hub doesn’t count as disconnected', () => {
  const state = kitchen('TV12-3C-HUB', {});
  // This probe isn't marked as active. It counts as present through the hub's `docked_list` and
  // its own `dock_number`.
  expect(cookConnectionSelector(state, { deviceId: 'home', probeAddress: 'docked' })).toBe('connected');
});

test('a misspelt field of a record doesn’t compile', () => {
  const device: DeviceRecord = { state: {}, cooking_sessions: [] };
  const cook: CookProcess = {};
  // @ts-expect-error
  expect(device.is_wifi_conected).toBeUndefined();
  // @ts-expect-error
  expect(device.state?.operating_sate).toBeUndefined();
  // @ts-expect-error
  expect(device.cooking_sessions?.[0]?.sate).toBeUndefined();
  // @ts-expect-error
  expect(cook.sesionId).toBeUndefined();
});
