/*
 * Builds a made-up app state in which probe cards can be tested. A table holds one scenario for
 * each display state, and `startAppWithProbes` turns scenarios into probe, cook and session detail
 * records before it starts a store with them. The scenario's key ties the records together: it
 * becomes the probe's address, is part of the session id, and is what `getProps` takes to read a
 * card's props back from the store.
 */
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import type { ProbeDisplay } from '@/base/catalogue/probeDisplay';
import { createCookAtRule } from '@/cooking/thermometer/testing';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import type { CookProcess, SessionDetail } from '@/state/process/types';
import { ClientStatus } from '@/state/wifi/types';
import { startTestStore } from '@/testing/testStore';

/**
 * A field that is left out falls back to a default: a working probe, no cook, no details,
 * Bluetooth available. So `{}` stands for an active probe without a cook, as in `liveReading`.
 */
export interface ProbeCardScenario {
  probe?: ProbeRecord;
  session?: CookProcess;
  detail?: Partial<SessionDetail>;
  isBluetoothAvailable?: boolean;
}

/**
 * Base of several scenarios, which spread it and then override fields. `cookingCalculating` sets
 * `remaining_cooking_time` to undefined explicitly, because leaving the key out would keep the 840
 * from here.
 */
const cooking: CookProcess = {
  ...createCookAtRule('remove', true, { remaining: 840 }),
  remaining_cooking_time: 840,
  internal_temp: 120,
};
/**
 * Returns a cook with a warning about its probe. The air is as hot as on a grill, because the app ignores some of these
 * warnings in cold air.
 */
const warned = (operating_warning: number) => ({
  session: { ...cooking, operating_warning, ambient_temp: 300 },
});
/**
 * Has the guided type but sets no recipe fields. `gcLinked` adds them, while `gcUnavailable` uses
 * this cook as it is.
 */
const guided: CookProcess = { ...cooking, type: COOKING_CATEGORY.GUIDED_COOKING };
/**
 * Has two effects: it replaces the default `is_active` of 1, and its non-zero dock number puts the
 * probe on the hub's `docked_list`.
 */
const docked: ProbeRecord = { is_active: 0, dock_number: 1 };

/** What hubs report for each state of a probe's card. */
export const probeCardScenarios: Readonly<Record<ProbeDisplay, ProbeCardScenario>> = {
  errorOverheat: warned(OPERATING_WARNING.SENSOR_OVERHEAT),
  errorSensorFail: warned(OPERATING_WARNING.SENSOR_ERROR),
  errorInsertionWarning: warned(OPERATING_WARNING.IMPROPER_PROBE_INSERTION),
  errorDisconnected: { session: cooking, probe: { is_active: 0 } },
  actionStart: { session: createCookAtRule('remove', false) },
  actionTapToContinue: {
    session: { ...createCookAtRule('rest', false, { triggered: 'remove' }), internal_temp: 135 },
  },
  actionUndockProbe: { session: cooking, probe: docked },
  actionResting: { session: { ...createCookAtRule('rest', true, { remaining: 570 }), internal_temp: 141 } },
  actionFinished: { detail: { showCookSummary: true, targetTemp: 135, sessionName: 'Ribeye' } },
  cookingActive: { session: cooking },
  cookingCalculating: { session: { ...cooking, remaining_cooking_time: undefined } },
  errorOverheatNoSession: { probe: { is_overheat: true } },
  errorSensorFailNoSession: { probe: { is_sensor_fail: true } },
  cookingWithOtherDevice: {
    session: { deviceId: 'oven', probe_address: undefined, cookingSessions: [] },
  },
  gcLinked: { session: { ...guided, recipeId: 'r1', recipeName: 'Prime rib', coverPhoto: 'https://photo' } },
  gcUnavailable: { session: guided },
  liveReading: {},
  standby: { isBluetoothAvailable: false },
  charging: { probe: docked },
  disconnected: { probe: { is_active: 0 } },
};

export const HUB = 'hub';

/** Starts the app with a hub that has one probe for each scenario. The scenarios are keyed by the probe's address. */
export function startAppWithProbes(
  shown: Partial<Record<string, ProbeCardScenario>> = probeCardScenarios,
  { btState = 'on', role }: { btState?: string; role?: string } = {},
) {
  const probes: Record<string, ProbeRecord> = {};
  const uniqueProcesses: Record<string, CookProcess> = {};
  const sessionDetails: Record<string, SessionDetail> = {};
  // `Partial` allows a key whose value is undefined. The `= {}` default turns that into a plain
  // active probe instead of failing on destructuring.
  for (const [index, [address, { probe, session, detail } = {}]] of Object.entries(shown).entries()) {
    // The scenario's probe is spread last, so its values win over these defaults. Numbers wrap
    // after eight: index 8 gives the name "Probe 9" but the number 1.
    probes[address] = {
      address,
      name: `Probe ${index + 1}`,
      number: (index % 8) + 1,
      is_active: 1,
      battery_level: 90,
      internal_temp: 72,
      ambient_temp: 325,
      model_variant: 'TV12-PRC-00-B',
      ...probe,
    };
    // Derived from the address, so that `getProps` can rebuild the key without a lookup. Keep both
    // templates the same.
    const sessionId = `cook of ${address}`;
    if (session) {
      // Defaults that the scenario may replace. `cookingWithOtherDevice` does so with `deviceId`
      // and `probe_address`, which makes the cook belong to the oven.
      const own = { sessionId, deviceId: HUB, probe_address: address, name: 'Ribeye', target_temp: 135 };
      uniqueProcesses[sessionId] = { ...own, ...session };
      const settings = { probe: { probe_address: address } };
      // A scenario's `cookingSessions` acts as a mere flag here. Even an empty array is truthy,
      // and is replaced by one session whose settings name this probe's address.
      if (session.cookingSessions) uniqueProcesses[sessionId].cookingSessions = [{ settings } as never];
    }
    // Does not depend on `session`: `actionFinished` has details but no running cook.
    if (detail) {
      const createdAt = '2024-05-01T12:00:00Z';
      sessionDetails[sessionId] = { sessionId, subDeviceId: address, createdAt, ...detail };
    }
  }
  const hub: DeviceRecord = {
    device_id: HUB,
    device: { model_number: 'TV12-1-HUB', device_name: 'Grill hub' },
    is_wifi_connected: true,
    role,
    registered_list: Object.keys(probes),
    docked_list: Object.keys(probes).filter((address) => probes[address]?.dock_number),
  };
  // Present in every test app, since the cook of `cookingWithOtherDevice` points to it by this id.
  const oven: DeviceRecord = { device_id: 'oven', device: { model_number: 'TV11' } };
  const app = startTestStore({
    state: {
      Device: { uniqueDevices: { [HUB]: hub, oven }, accessories: { probes } } as never,
      Process: { uniqueProcesses, sessionDetails },
      Bluetooth: { btState } as never,
      Network: { netInfo: { isInternetReachable: true } as never },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
    },
  });
  // Reads the store on each call, so call it again after a state change. An unknown address gives
  // an empty probe and no session. Bluetooth availability comes from the scenario, not from
  // `btState`.
  const getProps = (address: string) => ({
    deviceId: HUB,
    probe: app.getState().Device.accessories.probes[address] ?? {},
    session: app.getState().Process.uniqueProcesses[`cook of ${address}`],
    isBluetoothAvailable: shown[address]?.isBluetoothAvailable ?? true,
  });
  return { ...app, getProps };
}
