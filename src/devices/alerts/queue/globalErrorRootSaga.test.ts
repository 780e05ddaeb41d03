/*
 * Runs the root saga in a test store with fake timers and checks the messages, notifications and
 * actions that come out of it. `openApp` builds a state with a hub, a cooker and an oven. The
 * tests dispatch actions and then read the store, the log of actions or `shown`, which collects
 * what the phone would display. Time only moves when a test advances it, so the pauses between
 * alerts can be checked exactly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { LocalNotification } from '@/platform/notifications/types';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { globalErrorActionCreators as actions } from '@/state/globalError/actions';
import type { GlobalErrorParams } from '@/state/globalError/types';
import type { slices } from '@/state/slices';
import { ClientStatus } from '@/state/wifi/types';
import { startTestStore } from '@/testing/testStore';
import { LEGACY_GLOBAL_ERRORS } from './alertTable';
import { globalErrorRootSaga } from './globalErrorRootSaga';

/**
 * Hoisted together with the mock below, which vitest moves above the imports. The array thus
 * exists before an imported module can call `display`.
 */
const shown = vi.hoisted((): LocalNotification[] => []);
vi.mock('@/platform/notifications', () => ({
  notifications: {
    createChannel: async ({ id }: { id: string }) => id,
    display: async (notification: LocalNotification) => void shown.push(notification),
  },
}));

beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 1) });
  // The mock holds on to this very array, so it is emptied instead of replaced.
  shown.length = 0;
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * `hub` is spread last so that a test can set the hub's Wi-Fi. The probe `a` belongs to a cook of
 * the hub, and the probe `c` to a cook of the oven.
 */
const openApp = (hub: DeviceRecord = {}, clientStatus: ClientStatus = ClientStatus.CONNECTED) =>
  startTestStore<typeof slices>({
    state: {
      Device: {
        uniqueDevices: {
          hub: { device_id: 'hub', device: { model_number: 'TV12-4D-HUB' }, ...hub },
          cooker: { device: { model_number: 'TP21-6-WIFI', device_name: 'Big Pot' } },
          oven: { device_id: 'oven', device: { model_number: 'TV11' }, is_wifi_connected: 1 },
        },
        accessories: { probes: { a: { address: 'a', name: 'Brisket', number: 2 } } },
      },
      Process: {
        uniqueProcesses: {
          roast: { deviceId: 'hub', probe_address: 'a' },
          ham: { deviceId: 'oven', cookingSessions: [{ settings: { probe: { probe_address: 'c' } } }] },
        },
      },
      Wifi: { clientStatus },
    },
    families: [globalErrorRootSaga],
  });

test('alerts are queued one after another, and leave the queue at once when their reason is gone', async () => {
  const { dispatch, getState } = openApp();
  const ids = () => Object.keys(getState().GlobalError.errors);
  const sendAlert = (code: string, removeFlag?: boolean) =>
    dispatch(actions.processErrorMessage({ code, deviceId: 'cooker', removeFlag }));
  // `ow_6` is queued at once, and the other three wait. After the two removals, the steps of 500
  // ms bring `oe_1`, then `oe_2`, then nothing. The third step also lets the last pause end.
  for (const code of ['ow_6', 'oe_1', 'ow_5', 'oe_2']) sendAlert(code);
  const seen = [ids()];
  sendAlert('ow_6', true);
  sendAlert('ow_5', true);
  seen.push(ids());
  for (let step = 0; step < 3; step += 1) {
    await vi.advanceTimersByTimeAsync(500);
    seen.push(ids());
  }
  const [overheat, other] = ['oe_1_cooker', 'oe_2_cooker'];
  expect(seen).toEqual([['ow_6_cooker'], [], [overheat], [overheat, other], [overheat, other]]);
  expect(getState().GlobalError.errors[overheat]).toMatchObject({ title: 'Overheat Failure', buttons: [] });
  // No other alert is waiting, so this one is queued at once.
  sendAlert('ow_6');
  expect(ids()).toHaveLength(3);
});

test('an alert that the user is reading stays until they close it', async () => {
  const { dispatch, getState } = openApp();
  dispatch(actions.processErrorMessage({ code: 'ow_6', deviceId: 'cooker' }));
  // An alert only counts as being read if its id is the key and the drawer is open, so the test
  // needs both actions.
  dispatch(actions.setShowKey('ow_6_cooker'));
  dispatch(actions.toggleShow(true));
  dispatch(actions.processErrorMessage({ code: 'ow_6', deviceId: 'cooker', removeFlag: true }));
  await vi.advanceTimersByTimeAsync(1000);
  expect(getState().GlobalError).toMatchObject({ isShow: true, errors: { ow_6_cooker: {} } });
});

test('every alert has texts, which name the appliance or the probe', async () => {
  const { dispatch, getState } = openApp();
  const codes = Object.keys(LEGACY_GLOBAL_ERRORS);
  // A new row in the table changes this count and the one below.
  expect(codes).toHaveLength(57);
  for (const code of codes) {
    dispatch(actions.processErrorMessage({ code, deviceId: 'cooker', probeAddress: 'a' }));
  }
  // The first message comes at once and the 57th after 56 pauses, which is 28,000 ms. This waits
  // for 28,500 ms.
  await vi.advanceTimersByTimeAsync(codes.length * 500);
  const messages = Object.values(getState().GlobalError.errors);
  const withoutText = messages.filter(({ title, content, subContent }) => !title || !(content || subContent));
  expect([messages.length, withoutText]).toEqual([57, []]);
  // Arrays have to match in length here. `gc_load_error` must therefore have exactly one button,
  // although its row has two labels.
  expect(getState().GlobalError.errors).toMatchObject({
    ow_11_cooker_a: { title: 'Brisket Disconnected', buttons: [{ text: 'Got It' }] },
    device_not_available_cooker_a: { buttons: [{ text: 'Reconnect to Big Pot' }] },
    gc_load_error_cooker_a: { buttons: [{ text: 'Try Again' }] },
    device_not_available_thermometer_cooker_a: { buttons: [] },
  });
  // A placeholder that got no value would still have its braces.
  expect(JSON.stringify(messages)).not.toContain('{{');
});

const soup = { recipeId: 'soup' };
test.each<[string, number, string | undefined, GlobalErrorParams]>([
  ['gc_unlink_warning', 0, 'GUIDED_COOKING_RE_LINK_DEVICE', soup],
  ['gc_unlink_warning', 1, 'GUIDED_COOKING_DELETE_GUIDED_SESSION', soup],
  ['ow_10', 0, 'GUIDED_COOKING_RESUME_DEVICE', soup],
  ['ow_10', 1, 'PROCESS_END_COOK', { deviceId: 'pot' }],
  ['oe_4', 0, 'GUIDED_COOKING_PUSH_CONTACT_US', soup],
  ['ow_11', 0, undefined, soup],
])('in the alert %s the button with the index %i dispatches %s', (code, index, type, params) => {
  const { dispatch, actions: log } = openApp();
  dispatch(actions.processButtonTap({ code, index, params }));
  // The log starts with the tap itself, so the button's action has the index 1. `ow_11` has no
  // entry in the table of actions, so nothing may follow the tap.
  expect(log[1]).toEqual(type && { type, payload: params });
});

const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60_000);

test('a disconnected probe that is reported every minute causes a notification every five minutes', async () => {
  const { dispatch } = openApp({ is_wifi_connected: 0 });
  const globalError = { operating_warning: 11, session_id: 'roast', probe_address: 'a' };
  const counts = [];
  for (let minute = 0; minute < 7; minute += 1) {
    dispatch(actions.notifyGlobalError({ deviceId: 'hub', globalError }));
    await minutes(1);
    counts.push(shown.length);
  }
  // The reports come at the minutes 0 to 6. Those at 0 and 5 cause a notification, so the count
  // rises to 2 with the sixth report.
  expect(counts).toEqual([1, 1, 1, 1, 1, 2, 2]);
  expect(shown[0]).toMatchObject({
    title: 'Disconnected',
    body: expect.stringContaining('Your hub has lost connection with Brisket (Probe 2).'),
    data: { groupId: 'roast' },
  });
});

test.each([
  [ClientStatus.CONNECTED, 0],
  [ClientStatus.DISCONNECTED, 1],
])("with the cloud connection %s the phone itself shows a hub's warning %i times", async (status, times) => {
  const { dispatch } = openApp({ is_wifi_connected: 1 }, status);
  // Each case has a session of its own, so nothing that is remembered about one session can affect
  // the other.
  const globalError = { operating_warning: 12, session_id: `roast ${status}`, probe_address: 'a' };
  dispatch(actions.notifyGlobalError({ deviceId: 'hub', globalError }));
  await minutes(1);
  expect(shown).toHaveLength(times);
});

test('a system alert is queued unless it repeats the last one', async () => {
  const { dispatch, getState } = openApp({ is_wifi_connected: 1 });
  const battery = { system_component: 1, system_alert: 1, battery: {} };
  const probe = (address: string) => ({ system_component: 2, system_alert: 1, probe: { address } });
  for (const globalError of [
    battery,
    battery,
    probe('a'),
    probe('b'),
    probe('b'),
    { operating_warning: 11 },
  ]) {
    dispatch(actions.notifyGlobalError({ deviceId: 'hub', globalError }));
  }
  await minutes(0);
  const { systemAlerts } = getState().GlobalError.errorNotifications;
  // The second battery alert and the second alert of the probe `b` equal the entry before them.
  // The last report has no `system_alert`, so it doesn't get into this list.
  expect(systemAlerts.map(({ data }) => data)).toEqual([battery, probe('a'), probe('b')]);
});

test("a hub's alert about an oven's probe is ignored as long as the oven is connected", async () => {
  const { dispatch, getState } = openApp({ is_wifi_connected: 1 });
  const globalError = { system_component: 2, system_alert: 2, probe: { address: 'c' } };
  const alert = () => {
    dispatch(actions.notifyGlobalError({ deviceId: 'hub', globalError }));
    // The list is read right after the dispatch, so the saga has to store the alert without
    // waiting for the phone's notification.
    return getState().GlobalError.errorNotifications.systemAlerts.length;
  };
  expect(alert()).toBe(0);
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'oven', device: { is_wifi_connected: 0 } }));
  // The first alert wasn't stored, so this one isn't dropped as a repetition.
  expect(alert()).toBe(1);
});
