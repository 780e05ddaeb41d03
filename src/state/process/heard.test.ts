import { expect, test } from 'vitest';
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import type { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import { cookLinkSelector, isCookHeardSelector } from './heard';
import type { CookProcess } from './types';

interface Kitchen {
  link?: DeviceRecord;
  probe?: ProbeRecord;
  warning?: number;
  isOnline?: boolean;
  clientStatus?: 'connected' | 'disconnected';
  isPresenceAwaited?: boolean;
  hasTimeDrift?: boolean;
}

const onWifi = { is_wifi_connected: 1 };
const away = { is_wifi_connected: 0 };
const near = { is_wifi_connected: 0, is_bt_connected: 1 };
const cut = { isOnline: false, clientStatus: 'disconnected' } as const;

function kitchen(model_number: string, { link = onWifi, isOnline = true, ...facts }: Kitchen) {
  const { probe = { is_active: true }, warning, hasTimeDrift = false } = facts;
  const { clientStatus = 'connected', isPresenceAwaited } = facts;
  const { getState } = startTestStore<typeof slices>({
    state: {
      App: { hasTimeDrift },
      Device: {
        uniqueDevices: { home: { device: { model_number }, docked_list: ['docked'], ...link } },
        accessories: { probes: { p1: probe, docked: { dock_number: 1 } } },
      },
      Network: { netInfo: { isInternetReachable: isOnline } as never },
      Process: { uniqueProcesses: { s1: { probe_address: 'p1', operating_warning: warning } } },
      Wifi: { clientStatus, isPresenceAwaited },
    },
  });
  return getState();
}

test.each<[string, Kitchen, hub: string, oven: string]>([
  ['all is well', {}, 'heard', 'heard'],
  ['the cloud has yet to say who is there', { link: {}, isPresenceAwaited: true }, 'awaited', 'awaited'],
  [
    'the cloud never got to say it',
    { link: {}, isPresenceAwaited: true, ...cut },
    'phoneOffline',
    'phoneOffline',
  ],
  ['the phone is offline', cut, 'phoneOffline', 'phoneOffline'],
  ['the phone is offline, the appliance near', { link: near, ...cut }, 'heard', 'phoneOffline'],
  ['only the cloud is away', { clientStatus: 'disconnected' }, 'cloudLost', 'cloudLost'],
  ["the phone's clock is wrong", { ...cut, hasTimeDrift: true }, 'cloudLost', 'cloudLost'],
  ['the appliance has no power', { link: away }, 'applianceLost', 'applianceLost'],
  ['the probe is silent', { probe: { is_active: false } }, 'probeLost', 'heard'],
  ['the hub has lost the probe', { warning: OPERATING_WARNING.SENSOR_LOST_COMM }, 'probeLost', 'heard'],
  [
    'nobody hears the hub of a silent probe',
    { link: away, probe: { is_active: false } },
    'applianceLost',
    'applianceLost',
  ],
])('a cook while %s', (_, facts, ofHub, ofOven) => {
  const hub = { deviceId: 'home', probeAddress: 'p1' };
  const ask = (model: string, cook: Parameters<typeof cookLinkSelector>[1]) => {
    const state = kitchen(model, facts);
    const link = cookLinkSelector(state, cook);
    expect(isCookHeardSelector(state, cook)).toBe(link === 'heard' || link === 'awaited');
    return link;
  };
  expect(ask('TV12-3C-HUB', hub)).toBe(ofHub);
  expect(ask('TV11', { deviceId: 'home' })).toBe(ofOven);
});

test('a probe that charges in its hub is not lost', () => {
  const state = kitchen('TV12-3C-HUB', {});
  expect(cookLinkSelector(state, { deviceId: 'home', probeAddress: 'docked' })).toBe('heard');
});

test('a misspelt member of a record doesn’t compile', () => {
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
