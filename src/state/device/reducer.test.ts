import { expect, test } from 'vitest';
import type { FeatureCompatibility } from '@/base/catalogue/features';
import { deviceActionCreators as actions } from './actions';
import { deviceReducer } from './reducer';
import { featureCompatibilitiesSelector } from './selectors';
import type { DeviceSliceState } from './types';

const initial = deviceReducer(undefined, { type: '' });

function reduce(changes: Partial<DeviceSliceState>, ...sent: Parameters<typeof deviceReducer>[1][]) {
  return sent.reduce(deviceReducer, { ...initial, ...changes });
}

test('every action has its type text', () => {
  const exceptions: Record<string, string> = {
    setDeviceState: 'DEVICE_SET_STATE',
    loadDeviceCategories: 'DEVICE_LOAD_CATEGORIES_WITH_TYPES',
    setDevices: 'DEVICES_SET',
    removeDevice: 'DEVICES_REMOVE_DEVICE',
    removeDeviceSuccess: 'DEVICE_REMOVE_SUCCESS',
    removeDeviceFailed: 'DEVICE_REMOVE_FAILED',
    uniqueDeviceUpdateBulk: 'DEVICES_SPECIFIC_DEVICE_UPDATE_BULK',
    deleteDevice: 'DEVICES_DELETE_DEVICE',
    setDeviceOvenIO: 'DEVICE_SET_OVEN_IO',
    updateDevice: 'DEVICE_UPDATE',
    updateAllDevices: 'DEVICE_UPDATE_ALL',
    resetDevice: 'DEVICE_RESET',
    resetDeviceSuccess: 'DEVICE_RESET_SUCCESS',
    resetDeviceFailed: 'DEVICE_RESET_FAILED',
    retrieveFeatureCompatibilities: 'RETRIEVE_FEATURE_COMPATIBILITIES',
    retrieveFeatureCompatibilitiesSuccess: 'RETRIEVE_FEATURE_COMPATIBILITIES_SUCCESS',
    retrieveFeatureCompatibilitiesFailed: 'RETRIEVE_FEATURE_COMPATIBILITIES_FAILED',
  };
  const byRule = (name: string) => `DEVICE_${name.replace(/[A-Z]/g, '_$&').toUpperCase()}`;
  const names = Object.keys(actions);
  expect(names.length).toBeGreaterThanOrEqual(104);
  expect(Object.values(actions).map(({ type }) => type)).toEqual(
    names.map((name) => exceptions[name] ?? byRule(name)),
  );
});

test('an update changes a known appliance, and only a forced one creates an appliance', () => {
  const device = { state: { target_temp: 350 } };
  expect(deviceReducer(initial, actions.updateDevice({ deviceId: 'a', device }))).toBe(initial);

  const created = reduce({}, actions.updateDevice({ deviceId: 'a', device, force: true }));
  expect(created.uniqueDevices).toEqual({ a: device });
  expect(deviceReducer(created, actions.updateDevice({ deviceId: 'a' }))).toBe(created);
});

test('reports that change one record leave all others as they are, and repeated ones change nothing', () => {
  const before = reduce(
    { uniqueDevices: { hub: { state: { flip: 1 }, system: { language: 'en' } }, oven: {} } },
    actions.updateProbe({ probeAddress: 'p1', probe: { internal_temp: 120 } }),
    actions.updateProbe({ probeAddress: 'p2', probe: { name: 'Leg', appearance: { attributes: {} } } }),
  );
  const reading = actions.updateProbe({ probeAddress: 'p2', probe: { internal_temp: 140, appearance: {} } });
  const report = actions.updateDevice({ deviceId: 'hub', device: { state: { target_temp: 350 } } });
  const after = reduce(before, reading, report);

  expect(after.accessories.probes?.p2).toEqual({ name: 'Leg', internal_temp: 140, appearance: {} });
  expect(after.accessories.probes?.p1).toBe(before.accessories.probes?.p1);
  expect(after.uniqueDevices.hub?.state).toEqual({ flip: 1, target_temp: 350 });
  expect(after.uniqueDevices.hub?.system).toBe(before.uniqueDevices.hub?.system);
  expect(after.uniqueDevices.oven).toBe(before.uniqueDevices.oven);
  expect(deviceReducer(deviceReducer(after, report), reading)).toBe(after);
});

const rice = { session_id: 'rice', operating_state: 4, cooking_time: 5400, delay_time: 3600 };

test.each([
  ['another cook', rice, { session_id: 'stew', operating_state: 11 }, {}],
  [
    'the same cook',
    rice,
    { session_id: 'rice', operating_state: 5 },
    { cooking_time: 5400, delay_time: 3600 },
  ],
  ['one setting of it', rice, { cooking_time: 60 }, { ...rice, cooking_time: 60 }],
  // It can be cooked again, but not an hour late.
  ['its end', rice, { session_id: 0, operating_state: 0 }, { cooking_time: 5400 }],
  [
    'its end before it began',
    { ...rice, operating_state: 11 },
    { session_id: 0, operating_state: 0 },
    { cooking_time: 5400, delay_time: 3600 },
  ],
  [
    'the end of another phone’s before it began',
    { ...rice, session_id: 'stew', operating_state: 11 },
    { session_id: 0, operating_state: 0 },
    { cooking_time: 5400 },
  ],
  [
    'somebody else’s cook',
    { session_id: 0, delay_time: 60 },
    { session_id: 'soup', operating_state: 11 },
    {},
  ],
])('a cooker that reports %s shows what was set for that alone', (_, stored, state, kept) => {
  const report = actions.updateDevice({ deviceId: 'cooker', device: { state } });
  const recordedData = { rice: { startedBy: 'phone' } };
  const after = reduce({ uniqueDevices: { cooker: { state: stored } }, recordedData }, report);
  expect(after.uniqueDevices.cooker?.state).toEqual({ ...kept, ...state });
});

test('a probe that has left a dock is in none, unless it went to another hub', () => {
  const docked = {
    uniqueDevices: { hub: { docked_list: ['p1', 'p2', 'p3'] }, other: { docked_list: ['p2'] } },
  };
  const probes = ['p1', 'p2', 'p3'].map((probeAddress) =>
    actions.updateProbe({ probeAddress, probe: { dock_number: 1 } }),
  );
  const list = actions.updateDevice({ deviceId: 'hub', device: { docked_list: ['p3'] } });
  expect(reduce(docked, ...probes, list).accessories.probes).toEqual({
    p1: { dock_number: 0 },
    p2: { dock_number: 1 },
    p3: { dock_number: 1 },
  });
});

test('a bulk update sets fields and keeps the other entries of the cook state', () => {
  const action = actions.uniqueDeviceUpdateBulk({
    deviceId: 'a',
    updates: ['state', 'registered_list'],
    values: [{ target_temp: 400 }, ['x']],
  });
  const stored = { name: 'Oven', state: { flip: 1 }, registered_list: ['y', 'z'] };
  expect(reduce({ uniqueDevices: { a: stored } }, action).uniqueDevices.a).toEqual({
    name: 'Oven',
    state: { flip: 1, target_temp: 400 },
    registered_list: ['x'],
    lastUpdated: action.meta.now,
  });
  expect(deviceReducer(initial, action)).toBe(initial);
});

test('an appliance leaves with its places in the card order, and a sign-out leaves the catalogues', () => {
  const kept = { recordedData: { cook: { target_temp: 150 } }, models: { TV11: { model_number: 'TV11' } } };
  const before = {
    ...kept,
    uniqueDevices: { a: {}, b: {} },
    accessories: { probes: { p: {} } },
    applianceCardOrder: ['a', 'b', 'a'],
  };
  const without = reduce(before, actions.deleteDevice('a'));
  expect(without).toEqual({ ...initial, ...before, uniqueDevices: { b: {} }, applianceCardOrder: ['b'] });
  expect(deviceReducer(without, actions.cleanDeviceState())).toEqual({
    ...initial,
    ...kept,
    applianceCardOrder: ['b'],
    invitations: {},
  });
});

test('what is kept beside a cook can be cleared by field, by id and by cooking category', () => {
  const PRESET = 0;
  const GUIDED = 3;
  const state = reduce(
    { recordedData: { guided: { cookingCategory: GUIDED }, preset: { cookingCategory: PRESET }, other: {} } },
    actions.registerRecordedData({ id: 'preset', data: { resting_time: 5, doneness: 'Rare' } }),
    actions.registerRecordedData({ id: 'preset', data: { resting_time: undefined } }),
    actions.deregisterRecordedData({ id: 'preset', data: ['doneness'] }),
    actions.deregisterAllRecordedDataByCookingCategory({ cookingCategory: GUIDED }),
  );
  expect(state.recordedData).toStrictEqual({ preset: { cookingCategory: PRESET, resting_time: undefined } });
  expect(reduce(state, actions.deregisterAllRecordedDataById({ id: 'preset' })).recordedData).toEqual({});
});

test('the onboarding keeps its appliance and route through all phases', () => {
  const target = { deviceId: 'a', route: 'OnboardingTips' };
  const loading = reduce({}, actions.updateConnectState(target), actions.connect());
  expect(loading.connectState).toEqual({ ...target, loading: true, data: null, error: null });
  const connected = deviceReducer(loading, actions.connectSuccess(true));
  expect(connected.connectState).toEqual({ ...target, loading: false, data: true, error: null });
  expect(deviceReducer(connected, actions.clearConnectState()).connectState).toEqual({});
});

test('each appliance has its own firmware update', () => {
  const error = { code: 768, message: 'Something went wrong.' };
  const state = reduce(
    { uniqueDevices: { a: {}, b: {} } },
    actions.ota({ deviceId: 'a' }),
    actions.ota({ deviceId: 'b' }),
    actions.otaFailed({ deviceId: 'b', error }),
    actions.ota({ deviceId: 'gone' }),
  );
  expect(state.uniqueDevices).toEqual({
    a: { otaState: { loading: true, data: null, error: null } },
    b: { otaState: { loading: false, data: null, error } },
  });
});

test('what appliances can do stays known while it is asked again, and when that fails', () => {
  const list = [{ name: 'probe_limit', min_fw_version: '1.0.0' }] as FeatureCompatibility[];
  const error = { code: 768, message: 'Something went wrong.' };
  const asking = reduce(
    {},
    actions.retrieveFeatureCompatibilitiesSuccess(list),
    actions.retrieveFeatureCompatibilities(),
  );
  expect(asking.featureCompatibilitiesState).toEqual({ loading: true, data: list, error: null });
  const offline = deviceReducer(asking, actions.retrieveFeatureCompatibilitiesFailed(error));
  expect(offline.featureCompatibilitiesState).toEqual({ loading: false, data: list, error });

  // The service answered without a list; readers would walk through an empty record.
  const without = reduce({}, { type: actions.retrieveFeatureCompatibilitiesSuccess.type, payload: null });
  expect(featureCompatibilitiesSelector({ Device: without })).toBeUndefined();
  expect(featureCompatibilitiesSelector({ Device: offline })).toBe(list);

  const first = reduce({}, actions.retrieveFeatureCompatibilities());
  expect(first.featureCompatibilitiesState).toEqual({ loading: true, data: null, error: null });
});
