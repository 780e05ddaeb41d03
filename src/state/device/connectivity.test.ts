import { describe, expect, test } from 'vitest';
import type { FeatureCompatibility } from '@/base/catalogue/features';
import { type ConnectivityFacts, createConnectivity } from './connectivity';
import { createFeatureRules } from './featureRules';
import type { DeviceRecord } from './types';

const COOKER = 'TP21-6-WIFI';
const HUB = 'TV12-3C-HUB';
const OVEN = 'TV11';

function connectivity(modelNumber: string, facts: Partial<ConnectivityFacts> = {}) {
  return createConnectivity(modelNumber, {
    devices: {},
    probes: {},
    processes: {},
    clientStatus: 'connected',
    compatibilities: undefined,
    appVersion: '2.0.0',
    ...facts,
  });
}

test.each([
  // Columns: model, Wi-Fi, Bluetooth, whether the appliance counts as connected while the phone is connected with the
  // cloud, and while it isn't.
  [COOKER, 1, 0, true, false],
  [COOKER, 0, 1, false, false],
  [OVEN, 1, 1, true, false],
  [HUB, 1, 0, true, false],
  [HUB, 0, 1, true, true],
  [HUB, 0, 0, false, false],
  ['TP24-SQ-WIFI', 1, 1, false, false],
  ['', 1, 1, false, false],
])(
  'whether "%s" is connected with Wi-Fi %i and Bluetooth %i',
  (model, is_wifi_connected, is_bt_connected, online, offline) => {
    const link = { is_wifi_connected, is_bt_connected };
    expect(connectivity(model).isDeviceConnect(link)).toBe(online);
    expect(connectivity(model, { clientStatus: 'disconnected' }).isDeviceConnect(link)).toBe(offline);
  },
);

test('until the cloud reports which appliances are online, the user’s new appliances count as connected', () => {
  const devices = { new: { category_id: '2' }, gone: { category_id: '2', is_wifi_connected: 0 } };
  const { getDeviceStatus } = connectivity(COOKER, { devices, isPresenceAwaited: true });
  const statuses = ['new', 'gone', 'nobody’s'].map((deviceId) => getDeviceStatus({ deviceId }));
  expect(statuses).toEqual(['AVAILABLE', 'DISCONNECTED', 'DISCONNECTED']);
});

function cooker(device_id: string, device_name: string | undefined, fields: DeviceRecord = {}): DeviceRecord {
  return { device_id, category_id: '2', is_wifi_connected: 1, device: { device_name }, ...fields };
}

describe('several cookers', () => {
  const devices = {
    far: cooker('far', 'Alps', { is_wifi_connected: 0 }),
    busy: cooker('busy', 'attic'),
    linked: cooker('linked', 'Basement', { state: { gc_link: 1 } }),
    zoe: cooker('zoe', 'zoe'),
    yard: cooker('yard', 'Yard'),
    nameless: cooker('nameless', undefined),
    oven: cooker('oven', 'A', { category_id: '4' }),
  };
  const processes = { s1: { deviceId: 'busy' } };
  const { getCategoryDevicesSorted, getAvailableDevices, getDeviceStatus, getSingleAvailableDeviceId } =
    connectivity(COOKER, { devices, processes });
  const ids = (records: DeviceRecord[]) => records.map(({ device_id }) => device_id);

  test('are sorted by connection, then by use, then by name', () => {
    expect(ids(getCategoryDevicesSorted())).toEqual(['nameless', 'yard', 'zoe', 'busy', 'linked', 'far']);
    expect(ids(getCategoryDevicesSorted(true))).toEqual(['nameless', 'busy', 'linked', 'yard', 'zoe', 'far']);
    expect(ids(getAvailableDevices())).toEqual(['zoe', 'yard', 'nameless']);
  });

  test('are selected automatically only if exactly one is available', () => {
    expect(getSingleAvailableDeviceId()).toBeUndefined();
    const alone = { far: devices.far, busy: devices.busy, zoe: devices.zoe };
    const few = connectivity(COOKER, { devices: alone, processes });
    expect([few.getSingleAvailableDeviceId(), few.getSingleAvailableDeviceId(true)]).toEqual([
      'zoe',
      undefined,
    ]);
  });

  test('have a status for their connection, use and firmware', () => {
    const offline = connectivity(COOKER, { devices, processes, clientStatus: 'disconnected' });
    expect(getDeviceStatus({ deviceId: 'busy' })).toBe('IN_USE');
    expect(getDeviceStatus({ deviceId: 'busy', ignoreInUse: true })).toBe('AVAILABLE');
    expect(offline.getDeviceStatus({ deviceId: 'busy' })).toBe('IN_USE_DISCONNECTED');
    expect(offline.getDeviceStatus({ deviceId: 'busy', ignoreInUse: true })).toBe('DISCONNECTED');
    expect(getDeviceStatus({ deviceId: 'gone' })).toBe('DISCONNECTED');
    expect(getDeviceStatus({ deviceId: 'zoe', checkCompatibility: ['sous_vide'] })).toBe('UPDATE_FIRMWARE');
    expect(getDeviceStatus({ deviceId: 'zoe', checkCompatibility: [] })).toBe('AVAILABLE');
  });

  test('are listed for an unknown model, but not as available', () => {
    const unknown = connectivity('', { devices });
    expect(unknown.getCategoryDevicesSorted()).toHaveLength(6);
    expect(unknown.getAvailableDevices(true)).toEqual([]);
  });
});

test.each([
  ['AVAILABLE', { is_active: 1, battery_level: 6 }, {}],
  ['LOW_BATTERY', { is_active: 1, battery_level: 5 }, {}],
  ['LOW_BATTERY', { is_active: 1 }, {}],
  ['AVAILABLE', { battery_level: 80 }, { docked_list: ['p1'] }],
  ['DISCONNECTED', { battery_level: 80 }, {}],
  ['UPDATE_FIRMWARE', { is_active: 1, is_incompatible: 1 }, {}],
  ['IN_USE', { is_active: 1, address: 'cooking' }, {}],
  ['IN_USE', { is_active: 1, address: 'in the oven' }, {}],
  ['DISCONNECTED', { is_active: 1 }, { is_bt_connected: 0 }],
  ['ERROR', { is_active: 1, is_sensor_fail: true }, { is_bt_connected: 0 }],
])('a probe’s status is %s with the record %j and its hub %j', (status, probe, hub) => {
  const address = 'address' in probe ? (probe.address as string) : 'p1';
  const { getProbeStatus } = connectivity(HUB, {
    devices: { hub: { is_bt_connected: 1, ...hub } },
    probes: { [address]: probe },
    processes: {
      s1: { deviceId: 'hub', probe_address: 'cooking' },
      s2: { deviceId: 'oven', cookingSessions: [{ settings: { probe: { probe_address: 'in the oven' } } }] },
    },
  });
  expect(getProbeStatus('hub', address)).toBe(status);
});

describe('features', () => {
  const entry = (fields: Partial<FeatureCompatibility>): FeatureCompatibility => ({
    name: 'probe_limit',
    min_app_version: '1.0.0',
    min_fw_version: 'v1.0.0',
    ...fields,
  });
  const compatibilities = [
    entry({ name: 'skip_wifi', category_id: 'ovens' }),
    entry({ model_number: HUB, min_fw_version: 'v1.2.0' }),
    entry({ category_id: 'hubs', min_fw_version: 'v0.1.0' }),
    entry({ name: 'session_uuid', category_id: 'hubs', min_app_version: '3.0.0', min_fw_version: '1.3.0' }),
  ];
  const hub = (manifest_version: string) => ({ model_number: HUB, category_uuid: 'hubs', manifest_version });
  const identities = {
    old: hub('v1.2.0-dev'),
    new: hub('1.2.0'),
    oven: { category_uuid: 'ovens' },
    bare: {},
  };

  test('the first entry that matches the appliance decides, by firmware and app version', () => {
    const rules = createFeatureRules({ compatibilities, identities, appVersion: '2.0.0' });
    const { hasIncompatibleFeature } = connectivity(HUB, { compatibilities });
    for (const [deviceId, expected] of [
      ['old', false],
      ['new', true],
      ['oven', false],
      ['bare', false],
      ['gone', false],
    ] as const) {
      expect(rules.isFeatureSupported({ feature: 'probe_limit', deviceId })).toBe(expected);
      const identity = deviceId === 'gone' ? {} : identities[deviceId];
      expect(hasIncompatibleFeature(identity, ['probe_limit'])).toBe(!expected);
    }
    expect(hasIncompatibleFeature(undefined, ['probe_limit'])).toBe(false);
    expect(hasIncompatibleFeature(identities.new, ['probe_limit', 'session_uuid'])).toBe(true);
  });

  test('an app update is needed if the newest firmware requires a newer app', () => {
    const isNeeded = (appVersion?: string) =>
      createFeatureRules({ compatibilities, identities, appVersion }).isAppUpdateNeeded('new');
    expect([isNeeded('2.9.9'), isNeeded('3.0.0'), isNeeded()]).toEqual([true, false, false]);
  });

  test('without a feature list, nothing is supported and no app update is needed', () => {
    const rules = createFeatureRules({ compatibilities: undefined, identities, appVersion: '2.0.0' });
    expect(rules.isFeatureSupported({ feature: 'probe_limit', deviceId: 'new' })).toBe(false);
    expect(rules.isAppUpdateNeeded('new')).toBe(false);
  });
});
