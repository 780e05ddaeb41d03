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

test('action types don’t change', () => {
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

test('an update changes a known appliance, and creates one only if forced', () => {
  const device = { state: { target_temp: 350 } };
  expect(deviceReducer(initial, actions.updateDevice({ deviceId: 'a', device }))).toBe(initial);

  const created = reduce({}, actions.updateDevice({ deviceId: 'a', device, force: true }));
  expect(created.uniqueDevices).toEqual({ a: device });
  expect(deviceReducer(created, actions.updateDevice({ deviceId: 'a' }))).toBe(created);
});

test('a report changes only its own record, and a repeated report changes nothing', () => {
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
  ['one setting of the same cook', rice, { cooking_time: 60 }, { ...rice, cooking_time: 60 }],
  // The settings can be reused for the next cook, but not the delay.
  ['the end of the cook', rice, { session_id: 0, operating_state: 0 }, { cooking_time: 5400 }],
  [
    'the end of the cook before it began',
    { ...rice, operating_state: 11 },
    { session_id: 0, operating_state: 0 },
    { cooking_time: 5400, delay_time: 3600 },
  ],
  [
    'the end of another phone’s cook before it began',
    { ...rice, session_id: 'stew', operating_state: 11 },
    { session_id: 0, operating_state: 0 },
    { cooking_time: 5400 },
  ],
  ['another user’s cook', { session_id: 0, delay_time: 60 }, { session_id: 'soup', operating_state: 11 }, {}],
])(
  'a cooker that reports %s keeps only the settings that still apply',
  (_, stored, state, expectedSettings) => {
    const report = actions.updateDevice({ deviceId: 'cooker', device: { state } });
    const recordedData = { rice: { startedBy: 'phone' } };
    const after = reduce({ uniqueDevices: { cooker: { state: stored } }, recordedData }, report);
    expect(after.uniqueDevices.cooker?.state).toEqual({ ...expectedSettings, ...state });
  },
);

test('a probe that leaves its dock counts as undocked, unless another hub lists it as docked', () => {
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

test('a bulk update replaces fields, but merges the cook state', () => {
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

test('removed appliances also leave the order of the cards, and signing out keeps models and categories', () => {
  const keptFields = {
    recordedData: { cook: { target_temp: 150 } },
    models: { TV11: { model_number: 'TV11' } },
  };
  const before = {
    ...keptFields,
    uniqueDevices: { a: {}, b: {} },
    accessories: { probes: { p: {} } },
    applianceCardOrder: ['a', 'b', 'a'],
  };
  const without = reduce(before, actions.deleteDevice('a'));
  expect(without).toEqual({ ...initial, ...before, uniqueDevices: { b: {} }, applianceCardOrder: ['b'] });
  expect(deviceReducer(without, actions.cleanDeviceState())).toEqual({
    ...initial,
    ...keptFields,
    applianceCardOrder: ['b'],
    invitations: {},
  });
});

test('recorded data of a cook can be deleted by field, by id and by cooking category', () => {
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

test('the state of an onboarding keeps the appliance and the route through all phases', () => {
  const target = { deviceId: 'a', route: 'OnboardingTips' };
  const loading = reduce({}, actions.updateConnectState(target), actions.connect());
  expect(loading.connectState).toEqual({ ...target, loading: true, data: null, error: null });
  const connected = deviceReducer(loading, actions.connectSuccess(true));
  expect(connected.connectState).toEqual({ ...target, loading: false, data: true, error: null });
  expect(deviceReducer(connected, actions.clearConnectState()).connectState).toEqual({});
});

test('each appliance has its own state for a firmware update', () => {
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

test('the list of features is kept while it is requested again, and if that fails', () => {
  const list = [{ name: 'probe_limit', min_fw_version: '1.0.0' }] as FeatureCompatibility[];
  const error = { code: 768, message: 'Something went wrong.' };
  const loadingState = reduce(
    {},
    actions.retrieveFeatureCompatibilitiesSuccess(list),
    actions.retrieveFeatureCompatibilities(),
  );
  expect(loadingState.featureCompatibilitiesState).toEqual({ loading: true, data: list, error: null });
  const offline = deviceReducer(loadingState, actions.retrieveFeatureCompatibilitiesFailed(error));
  expect(offline.featureCompatibilitiesState).toEqual({ loading: false, data: list, error });

  // The service may respond without a list. The selector then returns undefined, because its callers expect a list.
  const without = reduce({}, { type: actions.retrieveFeatureCompatibilitiesSuccess.type, payload: null });
  expect(featureCompatibilitiesSelector({ Device: without })).toBeUndefined();
  expect(featureCompatibilitiesSelector({ Device: offline })).toBe(list);

  const first = reduce({}, actions.retrieveFeatureCompatibilities());
  expect(first.featureCompatibilitiesState).toEqual({ loading: true, data: null, error: null });
});
