/*
 * Sends broker messages through `wifiRootSaga` in a test store and checks the resulting actions,
 * state and announcements. Each test calls `start` for a store with a hub, a cooker and an oven,
 * then passes messages to `receive`, which empties the list of recorded actions first. Assertions
 * on that list therefore concern only what followed the latest message. The clock is fake, so
 * delayed work runs only when a test advances the time.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { getTimerSeconds } from '@/base/catalogue/cookerStatus';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import type { DeviceRecord } from '@/state/device/types';
import { wifiActionCreators as actions } from '@/state/wifi/actions';
import { startTestStore } from '@/testing/testStore';
import { ADAPTIVE_COOK_TIME_CHANGED } from './adaptiveCookTime';
import { wifiRootSaga } from './wifiRootSaga';

/**
 * `vi.mock` is moved above the imports, so its factory can only use a variable that `vi.hoisted`
 * creates equally early.
 */
const setUserAttribute = vi.hoisted(() => vi.fn());
vi.mock('@/platform/analytics', () => ({ logEvent: vi.fn(), setUserAttribute }));

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
});
afterEach(() => {
  // `setUserAttribute` is shared by all tests, so its recorded calls must not reach the next one.
  vi.clearAllMocks();
  vi.useRealTimers();
});

const models: Record<string, string> = { hub: 'TV12-4D-HUB', cooker: 'TP21-6-WIFI', oven: 'TV11' };
/**
 * The part of the topic before `~` is the user's `cognito_id`, the part after it the appliance's
 * id.
 */
const HUB_REPORT = 'tvl-v2/dt/thermometer/us-east-1:ann~hub/system';

/**
 * The changes apply to all three appliances, and each test then looks at the one that its message
 * names.
 */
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
  const receive = (topic: string, body: unknown = {}) => {
    // Empties the array in place, because tests hold a reference to it under the name `all`.
    app.actions.length = 0;
    app.dispatch(actions.handlePubSubUpdate({ topic, body }));
  };
  return { ...app, receive, types };
}

test('when a worker that waits for a message continues, the message’s values are already in the state', () => {
  const { receive, actions: all } = start();
  receive('tvl-v2/cmd/app/us-east-1:ann~hub/res/7', {
    status: { code: 0 },
    request_id: 7,
    data: { sessions: [{ session_id: 's1' }], probes: [{ address: 'p1', internal_temp: 70 }] },
  });
  // Index 0 is the received message itself. The updates of the state must come before
  // `PROCESS_NOTIFY` and `WIFI_NOTIFY`, which wake the waiting workers.
  expect(all.slice(1).map(({ type }) => type)).toEqual([
    'DEVICE_UPDATE_PROBE',
    'DEVICE_UPDATE',
    'PROCESS_NOTIFY',
    'WIFI_NOTIFY',
  ]);
  // Probes reach the state through `DEVICE_UPDATE_PROBE`, so the general update leaves them out.
  // `WIFI_NOTIFY` below still carries them.
  expect(all[2]?.payload).not.toHaveProperty('device.probes');
  expect(all[3]?.payload).toMatchObject({ deviceId: 'hub', sessions: [{ session_id: 's1' }] });
  expect(all[4]?.payload).toMatchObject({ status: { code: 0, requestId: 7 }, device: { probes: [{}] } });
});

test.each([-240, 240])(
  'the app shows the right remaining time for a cooker whose clock is %i seconds off',
  async (offSec) => {
    const { receive, getState } = start();
    const state = { operating_state: 4, state_remaining_time: 300 };
    const getRemainingSec = () =>
      getTimerSeconds(getState().Device.uniqueDevices.cooker?.state ?? {}, Date.now());
    vi.setSystemTime(1_000_000_000);
    // The phone's time is 1,000,000 s. Taking the cooker's time stamp at face value would give 60
    // s or 540 s instead of 300 s.
    receive('cooker/evt/device', { state, time_stamp: 1_000_000 + offSec });
    expect(getRemainingSec()).toBe(300);
    await vi.advanceTimersByTimeAsync(60_000);
    expect(getRemainingSec()).toBe(240);
  },
);

test.each([
  ['hub', true, ['DEVICE_CHECK_WIFI_CONNECTION']],
  ['oven', true, ['DEVICE_CHECK_WIFI_CONNECTION']],
  ['cooker', true, []],
  ['hub', false, []],
])(
  'three seconds after the %s has connected to the cloud, with the appliance still online: %s, the app dispatches %j',
  async (id, isStillOnline, expected) => {
    // The appliances start offline, so the 1 expected below can only come from the presence
    // message.
    const { receive, types, getState, actions: all } = start({ is_wifi_connected: 0 });
    receive(`$aws/events/presence/connected/${id}`);
    expect(getState().Device.uniqueDevices[id]?.is_wifi_connected).toBe(1);
    await vi.advanceTimersByTimeAsync(2999);
    expect(types()).not.toContain('DEVICE_CHECK_WIFI_CONNECTION');
    if (!isStillOnline) receive(`$aws/events/presence/disconnected/${id}`);
    // Keeps only the actions of the last millisecond, in which the three seconds end.
    all.length = 0;
    await vi.advanceTimersByTimeAsync(1);
    expect(types()).toEqual(expected);
  },
);

/**
 * The key contains the `clientId` from `start`, and the identity equals the user's `cognito_id`
 * there.
 */
const key = { notification_key: 'client:phone' };
const identity = { cognito_id: 'us-east-1:ann' };

// A hub without a role is treated like an owned one, as the second case shows. Only the missing
// fields are sent, and nothing at all if both are known.
test.each([
  ['neither', {}, 'OWNER', { ...key, ...identity }],
  ['only the identity', identity, undefined, key],
  ['both', { ...key, ...identity }, 'OWNER', undefined],
  ['neither, on a shared hub', {}, 'CONTROL', undefined],
])(
  'the owner’s phone sends a hub the notification key and the identity that it lacks; known: %s',
  (_case, user_info, role, data) => {
    const { receive, actions: all } = start({ role });
    receive(HUB_REPORT, { data: { user_info: { user_id: 'ann', ...user_info } } });
    const published = all.filter(({ type }) => type === 'WIFI_PUBLISH').map(({ payload }) => payload);
    expect(published).toEqual(
      data ? [{ deviceId: 'hub', version: 'v2', payload: { command: 'update-user', data } }] : [],
    );
  },
);

test('alerts that the cloud has received are no longer pending, others are', () => {
  const { receive, dispatch, getState, types } = start();
  const alert = (notification_id: string) => ({
    ...{ deviceId: 'hub', sessionId: 's' },
    triggeredNotification: { notification_id },
  });
  const data = { session_id: 's', triggered_notification: { notification_id: 'hot' } };
  const report = () => receive('tvl-v2/evt/thermometer/us-east-1:ann~hub/notification/session', { data });
  report();
  // No action is dispatched if nothing is pending, because each action renders the views again.
  expect(types()).not.toContain(bluetoothActionCreators.removePendingAlerts.type);
  // Both alerts belong to the same hub and session, so only the `notification_id` can tell them
  // apart.
  dispatch(bluetoothActionCreators.addPendingAlert(alert('hot')));
  dispatch(bluetoothActionCreators.addPendingAlert(alert('done')));
  report();
  expect(getState().Bluetooth.untoldAlerts).toEqual([alert('done')]);
});

test('analytics gets the number of probes when it changes', () => {
  const { receive } = start({ registered_list: ['p1'] });
  const report = (...addresses: string[]) =>
    receive(HUB_REPORT, { data: { probes: addresses.map((address) => ({ address, registered: 1 })) } });
  // One probe is registered and one is reported, so the number stays the same although the address
  // differs.
  report('p2');
  expect(setUserAttribute).not.toHaveBeenCalled();
  report('p1', 'p2');
  // The repeated report leaves the number at 2, so the single call below comes from the report
  // before it.
  report('p1', 'p2');
  expect(setUserAttribute.mock.calls).toEqual([['number_of_probes', '2']]);
});

// The planned time is 600 s in both cases. A remaining time of 0 isn't announced as a change.
test.each([
  [900, [{ deviceId: 'oven', originalTime: 600, adaptedTime: 900 }]],
  [0, []],
])(
  'an oven now needs %i s, and the app announces this a second later: %j',
  async (remaining_cooking_time, expectedChanges) => {
    const { receive } = start();
    const announcedChanges: unknown[] = [];
    const stop = ADAPTIVE_COOK_TIME_CHANGED.listen((change) => announcedChanges.push(change));
    const data = { settings: { cooking_methods: [{ cooking_time: 600 }] }, remaining_cooking_time };
    // Unlike the hub's messages above, this one wraps its `data` in `event`.
    receive('tvl-v3/evt/oven/us-east-1:ann~oven/cooking-session/adaptive-cook-time-change', {
      event: { data },
    });
    await vi.advanceTimersByTimeAsync(999);
    expect(announcedChanges).toEqual([]);
    await vi.advanceTimersByTimeAsync(1);
    // The event outlives the test's store, so the listener is removed before the last assertion
    // can fail.
    stop();
    expect(announcedChanges).toEqual(expectedChanges);
  },
);
