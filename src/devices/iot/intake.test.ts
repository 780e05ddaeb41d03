import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { getLiveSeconds } from '@/base/catalogue/cookerStatus';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import type { DeviceRecord } from '@/state/device/types';
import { wifiActionCreators as actions } from '@/state/wifi/actions';
import { startTestStore } from '@/testing/testStore';
import { ADAPTIVE_COOK_TIME_CHANGED } from './adaptiveCookTime';
import { wifiRootSaga } from './wifiRootSaga';

const setUserAttribute = vi.hoisted(() => vi.fn());
vi.mock('@/platform/analytics', () => ({ logEvent: vi.fn(), setUserAttribute }));

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
});
afterEach(() => {
  vi.clearAllMocks();
  vi.useRealTimers();
});

const models: Record<string, string> = { hub: 'TV12-4D-HUB', cooker: 'TP21-6-WIFI', oven: 'TV11' };
const HUB_REPORT = 'tvl-v2/dt/thermometer/us-east-1:ann~hub/system';

function start(changes: DeviceRecord = {}) {
  const appliance = (id: string) => ({ device: { model_number: models[id] }, ...changes });
  const app = startTestStore({
    families: [wifiRootSaga],
    state: {
      Auth: { user: { user_id: 'ann', cognito_id: 'us-east-1:ann' } },
      UserClient: { clientId: 'phone' },
      Device: { uniqueDevices: Object.fromEntries(Object.keys(models).map((id) => [id, appliance(id)])) },
    },
  });
  const types = () => app.actions.map(({ type }) => type);
  const say = (topic: string, body: unknown = {}) => {
    app.actions.length = 0;
    app.dispatch(actions.handlePubSubUpdate({ topic, body }));
  };
  return { ...app, say, types };
}

test('a caller that waits for a message finds it in the state', () => {
  const { say, actions: all } = start();
  say('tvl-v2/cmd/app/us-east-1:ann~hub/res/7', {
    status: { code: 0 },
    request_id: 7,
    data: { sessions: [{ session_id: 's1' }], probes: [{ address: 'p1', internal_temp: 70 }] },
  });
  expect(all.slice(1).map(({ type }) => type)).toEqual([
    'DEVICE_UPDATE_PROBE',
    'DEVICE_UPDATE',
    'PROCESS_NOTIFY',
    'WIFI_NOTIFY',
  ]);
  expect(all[2]?.payload).not.toHaveProperty('device.probes');
  expect(all[3]?.payload).toMatchObject({ deviceId: 'hub', sessions: [{ session_id: 's1' }] });
  expect(all[4]?.payload).toMatchObject({ status: { code: 0, requestId: 7 }, device: { probes: [{}] } });
});

test.each([-240, 240])(
  'a pot whose clock is %i seconds off shows the time that its food takes',
  async (offSec) => {
    const { say, getState } = start();
    const state = { operating_state: 4, state_remaining_time: 300 };
    const getLeft = () => getLiveSeconds(getState().Device.uniqueDevices.cooker?.state ?? {}, Date.now());
    vi.setSystemTime(1_000_000_000);
    say('cooker/evt/device', { state, time_stamp: 1_000_000 + offSec });
    expect(getLeft()).toBe(300);
    await vi.advanceTimersByTimeAsync(60_000);
    expect(getLeft()).toBe(240);
  },
);

test.each([
  ['hub', true, ['DEVICE_CHECK_WIFI_CONNECTION']],
  ['oven', true, ['DEVICE_CHECK_WIFI_CONNECTION']],
  ['cooker', true, []],
  ['hub', false, []],
])('%s came to the cloud and is still there: %s; then %j', async (id, isStillThere, expected) => {
  const { say, types, getState, actions: all } = start({ is_wifi_connected: 0 });
  say(`$aws/events/presence/connected/${id}`);
  expect(getState().Device.uniqueDevices[id]?.is_wifi_connected).toBe(1);
  await vi.advanceTimersByTimeAsync(2999);
  expect(types()).not.toContain('DEVICE_CHECK_WIFI_CONNECTION');
  if (!isStillThere) say(`$aws/events/presence/disconnected/${id}`);
  all.length = 0;
  await vi.advanceTimersByTimeAsync(1);
  expect(types()).toEqual(expected);
});

const key = { notification_key: 'client:phone' };
const identity = { cognito_id: 'us-east-1:ann' };

test.each([
  ['neither', {}, 'OWNER', { ...key, ...identity }],
  ['no phone', identity, undefined, key],
  ['both', { ...key, ...identity }, 'OWNER', undefined],
  ['neither, but is somebody else’s', {}, 'CONTROL', undefined],
])('a hub that knows %s', (_case, user_info, role, data) => {
  const { say, actions: all } = start({ role });
  say(HUB_REPORT, { data: { user_info: { user_id: 'ann', ...user_info } } });
  const published = all.filter(({ type }) => type === 'WIFI_PUBLISH').map(({ payload }) => payload);
  expect(published).toEqual(
    data ? [{ deviceId: 'hub', version: 'v2', payload: { command: 'update-user', data } }] : [],
  );
});

test('a phone leaves to the cloud what that has heard, too, and still owes the rest', () => {
  const { say, dispatch, getState, types } = start();
  const alert = (notification_id: string) => ({
    ...{ deviceId: 'hub', sessionId: 's' },
    triggeredNotification: { notification_id },
  });
  const data = { session_id: 's', triggered_notification: { notification_id: 'hot' } };
  const report = () => say('tvl-v2/evt/thermometer/us-east-1:ann~hub/notification/session', { data });
  report();
  // Each action beside the report draws the views once more.
  expect(types()).not.toContain(bluetoothActionCreators.settleAlerts.type);
  dispatch(bluetoothActionCreators.oweAlert(alert('hot')));
  dispatch(bluetoothActionCreators.oweAlert(alert('done')));
  report();
  expect(getState().Bluetooth.untoldAlerts).toEqual([alert('done')]);
});

test('analytics hears of the number of probes when it changes', () => {
  const { say } = start({ registered_list: ['p1'] });
  const report = (...addresses: string[]) =>
    say(HUB_REPORT, { data: { probes: addresses.map((address) => ({ address, registered: 1 })) } });
  report('p2');
  expect(setUserAttribute).not.toHaveBeenCalled();
  report('p1', 'p2');
  report('p1', 'p2');
  expect(setUserAttribute.mock.calls).toEqual([['number_of_probes', '2']]);
});

test.each([
  [900, [{ deviceId: 'oven', originalTime: 600, adaptedTime: 900 }]],
  [0, []],
])('an oven now needs %i s, and a second later the app says %j', async (remaining_cooking_time, told) => {
  const { say } = start();
  const heard: unknown[] = [];
  const stop = ADAPTIVE_COOK_TIME_CHANGED.listen((change) => heard.push(change));
  const data = { settings: { cooking_methods: [{ cooking_time: 600 }] }, remaining_cooking_time };
  say('tvl-v3/evt/oven/us-east-1:ann~oven/cooking-session/adaptive-cook-time-change', { event: { data } });
  await vi.advanceTimersByTimeAsync(999);
  expect(heard).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  stop();
  expect(heard).toEqual(told);
});
