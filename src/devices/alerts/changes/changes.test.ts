/*
 * Runs the smart device sagas against a test store and checks the actions they dispatch: alerts,
 * timer updates, session deletions and queue shifts. Typically the store is filled with the state
 * after a change, an action then delivers the new and the previous snapshot, and the fake clock is
 * moved past the delays before the alert codes are compared. The delayed connection checks read
 * the appliance from the store and not from the report, so the store has to hold the later state
 * as well. Only the first group works without a store and calls getStatusAlerts directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { authActionCreators } from '@/state/auth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { type GuidedTimer, NO_END } from '@/state/globalTimer/types';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { buildGuidedSession } from '@/state/guidedCooking/session';
import { networkActionCreators } from '@/state/network/actions';
import { processActionCreators } from '@/state/process/actions';
import type { Recipe } from '@/state/recipe/types';
import type { slices } from '@/state/slices';
import { smartDeviceActionCreators as actions } from '@/state/smartDevice/actions';
import { startTestStore } from '@/testing/testStore';
import { smartDeviceRootSaga } from './smartDeviceRootSaga';
import { getStatusAlerts } from './statusAlerts';

const { STANDBY, COOKING, STOP, PENDING_COOKING, PREHEATING } = OPERATING_STATE;

const NOW = Date.UTC(2026, 0, 1);
// The sagas use both Date.now() and delays. With the fake clock, no time passes unless a test
// advances it, so expected timestamps can be compared exactly.
beforeEach(() => void vi.useFakeTimers({ now: NOW }));
afterEach(() => void vi.useRealTimers());

// Each pair holds the error code and the warning code: first the new report, then the last one,
// then the expected alerts. A leading minus marks a removal. When warning 6 changes to 0, for
// example, both ow_6 and ow_3 are removed, whereas going from undefined to 4 and 3 yields nothing,
// because there is no earlier report to compare with.
test.each([
  ['a new error', [4, 0], [0, 0], ['oe_4']],
  ['a new error that replaces a warning', [4, 0], [0, 3], ['oe_4']],
  ['a new warning during an error', [4, 3], [4, 0], []],
  ['the first report', [4, 3], [undefined, undefined], []],
  ['a missing lid', [0, 3], [0, 0], ['ow_3']],
  ['a locked lid', [0, 0], [0, 6], ['-ow_6', '-ow_3']],
])('the alerts are right for %s', (_, [error, warning], [lastError, lastWarning], codes) => {
  const alerts = getStatusAlerts(
    { operating_error: error, operating_warning: warning },
    { operating_error: lastError, operating_warning: lastWarning },
  );
  expect(alerts.map(({ code, removeFlag }) => (removeFlag ? `-${code}` : code))).toEqual(codes);
});

const COOKER = 'TP21-6-WIFI';
const HUB = 'TV12-4D-HUB';
const guided = { recipeId: 'soup', guidedId: 'g' };

/**
 * Links the timer `t` to the first step of session `g`, the session that `guided` points to. The
 * default timer has no end. The network starts as reachable, so a lost connection counts as the
 * appliance's own unless a test takes the phone offline first.
 */
function openApp(devices: DeviceRecord[], timer: GuidedTimer = { timerId: 't', smart: true }) {
  const app = startTestStore<typeof slices>({
    state: {
      Network: { netInfo: { type: 'wifi', isInternetReachable: true, details: null } },
      Device: { uniqueDevices: Object.fromEntries(devices.map((device) => [device.device_id, device])) },
      GuidedCooking: { guidedSessions: { g: buildGuidedSession({ ...guided, timers: { 0: 't' } }) } },
      GlobalTimer: { timers: { g: { t: timer } } },
    },
    families: [smartDeviceRootSaga],
  });
  return {
    ...app,
    report: (next: DeviceRecord[], previous: DeviceRecord[]) =>
      app.dispatch(actions.handleNewDevicesData({ devices: next, prevDevices: previous })),
    // Includes removals, since these are dispatched with the same action. An alert that was shown
    // and then removed therefore appears twice in the list.
    alerts: () =>
      app.actions
        .filter(globalErrorActionCreators.processErrorMessage.match)
        .map(({ payload }) => payload.code),
  };
}

// Both steps have a timer, but the one for searing has no end. The change from PENDING_COOKING to
// PREHEATING must leave that one alone and pause the timer of the second step.
test('the timer of a step after searing is paused while the cooker heats up', () => {
  const pan = { timerId: 'pan', smart: true, stepNumber: 1, duration: NO_END, endTimestamp: NO_END };
  const steam = {
    timerId: 'steam',
    smart: true,
    stepNumber: 2,
    duration: 300_000,
    endTimestamp: NOW + 300_000,
  };
  // Contains all values that isComplete asks for. If one were missing,
  // processDifferingOperatingState would be skipped and no timer would be paused. The remaining
  // time of 180 is the same in both reports and must not replace the timer's own 300 seconds.
  const report = (operating_state: number) => ({
    device_id: 'cooker',
    device: { model_number: COOKER },
    ...guided,
    state: {
      operating_state,
      cooking_method: 2,
      time_stamp: NOW / 1000,
      state_remaining_time: 180,
      state_elapsed_time: 0,
      state_progress_percent: 0,
      gc_link: 1,
    },
  });
  const [before, after] = [report(PENDING_COOKING), report(PREHEATING)];
  const session = buildGuidedSession({ ...guided, timers: { 0: 'pan', 1: 'steam' } });
  const app = startTestStore<typeof slices>({
    state: {
      Device: { uniqueDevices: { cooker: after } },
      GuidedCooking: { guidedSessions: { g: session } },
      GlobalTimer: { timers: { g: { pan, steam } } },
    },
    families: [smartDeviceRootSaga],
  });
  app.dispatch(actions.handleNewDevicesData({ devices: [after], prevDevices: [before] }));
  const changes = app.actions.filter(globalTimerActions.updateTimer.match).map(({ payload }) => payload);
  // The frozen time is the timer's end minus the current time: NOW + 300,000 − NOW, as the clock
  // hasn't moved. Comparing the whole list also proves that `pan` got no update.
  expect(changes).toEqual([{ guidedId: 'g', timerId: 'steam', pause: true, frozenRemainingTime: 300_000 }]);
});

test('after signing out, the lost connection of a recipe’s hub isn’t reported', async () => {
  const hub = { device_id: 'hub', device: { model_number: HUB }, ...guided };
  const app = openApp([hub]);
  app.report([{ ...hub, is_bt_connected: 0 }], [{ ...hub, is_bt_connected: 1 }]);
  app.dispatch(authActionCreators.signOutUserSuccess());
  // Goes far beyond the 12 seconds of grace, so a check that had survived signing out would have
  // run by now.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(app.alerts()).toEqual([]);
});

test("an alert for a lost connection waits 12 seconds and doesn't delay other alerts", async () => {
  const cooker = { device_id: 'cooker', device: { model_number: COOKER }, ...guided };
  const hub = { device_id: 'hub', device: { model_number: HUB }, ...guided };
  // Belongs to no recipe, so processGuidedCooking returns before it looks at the connection. Its
  // loss must not cause an alert.
  const plain = { device_id: 'plain', device: { model_number: COOKER } };
  const before = [cooker, hub, plain].map((device) => ({ ...device, is_wifi_connected: 1 }));
  const after = [cooker, hub, plain].map((device) => ({ ...device, is_wifi_connected: 0 }));
  const app = openApp(after);
  app.report(after, before);
  // Arrives while the connection checks of the first report are still waiting. They run in forks,
  // so the error shows up at once, without the clock being advanced.
  app.report([{ status: { operating_error: 1 } }], [{ status: { operating_error: 0 } }]);
  expect(app.alerts()).toEqual(['oe_1']);
  await vi.advanceTimersByTimeAsync(11_000);
  // The hub is back after 11 seconds, through Bluetooth alone, which is enough for a thermometer
  // but wouldn't be for a cooker. Its check at 12 seconds finds nothing to report, so only the
  // cooker's alert follows.
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device: { is_bt_connected: 1 } }));
  await vi.advanceTimersByTimeAsync(1000);
  expect(app.alerts()).toEqual(['oe_1', 'device_not_available_smart_cooker']);
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device: { is_wifi_connected: 1 } }));
  await vi.advanceTimersByTimeAsync(1000);
  const removal = { code: 'device_not_available_smart_cooker', deviceId: 'cooker', removeFlag: true };
  expect(app.actions).toContainEqual(globalErrorActionCreators.processErrorMessage(removal));
});

const steam = { actions: [{ command: 'mc_steam' }] };

test.each<[string, object, number, boolean]>([
  ['that has finished its last step', { steps: [steam, {}] }, STANDBY, false],
  ['that has another step to cook', { steps: [steam, {}, steam] }, STANDBY, true],
  ['that is still cooking', { steps: [steam, {}] }, COOKING, true],
])(
  'a recipe’s cooker %s loses power: there is an alert only if the recipe still needs the cooker',
  async (_, recipe, state, isMissed) => {
    const before = {
      device_id: 'cooker',
      device: { model_number: COOKER },
      ...guided,
      state: { operating_state: state },
      is_wifi_connected: 1,
    };
    const after = { ...before, is_wifi_connected: 0 };
    const app = openApp([after]);
    // The first step is done, so the steps from index 1 are left. In the first row that is `[{}]`,
    // which has no cooker command, so an idle cooker may be unplugged. In the second row `steam`
    // is still to come. In the third row the remaining steps don't matter, because a cooker that
    // is COOKING isn't idle.
    const data = { recipe: recipe as Recipe, progress: [true, false, false] };
    app.dispatch(guidedCookingActions.updateGuidedSession({ guidedId: 'g', data }));
    app.report([after], [before]);
    await vi.advanceTimersByTimeAsync(12_000);
    expect(app.alerts()).toEqual(isMissed ? ['device_not_available_smart_cooker'] : []);
  },
);

test('if the phone is offline, the app reports that first, and a disconnected cooker only once the phone is online', async () => {
  const cooker = { device_id: 'cooker', device: { model_number: COOKER }, ...guided };
  const app = openApp([{ ...cooker, is_wifi_connected: 0 }]);
  const setOnline = (isInternetReachable: boolean) =>
    app.dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable, details: null }));
  setOnline(false);
  app.report([{ ...cooker, is_wifi_connected: 0 }], [{ ...cooker, is_wifi_connected: 1 }]);
  await vi.advanceTimersByTimeAsync(12_000);
  expect(app.alerts()).toEqual(['phone_offline']);
  // Ends the wait in processBtAndWifiConnection, because the code changes from phone_offline to
  // that of the cooker. The old alert is removed at once, but the loop then starts a new grace
  // period, so the cooker's alert needs another 12 seconds.
  setOnline(true);
  const removal = { code: 'phone_offline', deviceId: 'cooker', removeFlag: true };
  expect(app.actions).toContainEqual(globalErrorActionCreators.processErrorMessage(removal));
  await vi.advanceTimersByTimeAsync(12_000);
  expect(app.alerts().at(-1)).toBe('device_not_available_smart_cooker');
});

test("if someone unlinks a cooker from its recipe, the user is alerted after 10 seconds, even if the recipe can't be ended", async () => {
  const previous = { device_id: 'cooker', ...guided, state: { operating_state: COOKING, gc_link: 1 } };
  const device = { ...previous, state: { operating_state: STANDBY, gc_link: 0 } };
  const app = openApp([device]);
  app.report([device], [previous]);
  const count = () => app.actions.filter(guidedCookingActions.deleteGuidedSession.match).length;
  app.dispatch(guidedCookingActions.deleteGuidedSessionFailed({ code: 1, message: '' }));
  expect([count(), app.alerts()]).toEqual([2, []]);
  await vi.advanceTimersByTimeAsync(10_000);
  // The count is still 2 after the ten seconds, so the failed deletion causes no further attempts
  // in that time, and the alert doesn't depend on its success.
  expect([count(), app.alerts()]).toEqual([2, ['gc_unlink_error']]);
});

test.each([
  ['is heating up', PREHEATING, ['gc_unlink_error']],
  ['stands', STOP, ['gc_unlink_error']],
  ['waits for the Start button', PENDING_COOKING, []],
])(
  'another user unlinks a cooker that %s from its recipe to cook something else',
  async (_, before, alerts) => {
    const cook = { operating_state: before, gc_link: 1, session_id: 'ours' };
    const previous = { device_id: 'cooker', sessionId: 'ours', ...guided, state: cook };
    // The cooker is busy, but the missing link and the foreign session ID show that the cook isn't
    // the recipe's. Whether the user is alerted depends on the state before: with PENDING_COOKING,
    // the recipe's cook hadn't begun, so nothing was lost.
    const state = { operating_state: COOKING, gc_link: 0, session_id: 'theirs' };
    const device = { ...previous, state };
    const app = openApp([device]);
    app.report([device], [previous]);
    await vi.advanceTimersByTimeAsync(10_000);
    expect(app.alerts()).toEqual(alerts);
  },
);

test.each([
  ['is cooking something else', { operating_state: COOKING, session_id: 'theirs' }, ['gc_unlink_error']],
  ['is on standby', { operating_state: STANDBY, session_id: 0 }, []],
])('a recipe’s timer stops if the cooker %s when the app starts', async (_, cook, alerts) => {
  // Only the remaining time differs between the two reports. Without a difference, the handler
  // would skip the device as unchanged. As `cooking_method` and `time_stamp` are missing, neither
  // the stage sync nor the finish time sync touches the timer, which leaves it to catchUpTimer.
  const report = (state_remaining_time: number) => ({
    device_id: 'cooker',
    sessionId: 'ours',
    ...guided,
    state: { ...cook, gc_link: 0, state_remaining_time },
  });
  // Ends ten minutes from now, so a cooker that no longer cooks for the recipe has stopped too
  // early.
  const timer = { timerId: 't', smart: true, multiStep: COOKING, endTimestamp: NOW + 600_000 };
  const app = openApp([report(60)], timer);
  const changes = () =>
    app.actions.filter(globalTimerActions.updateTimer.match).map(({ payload }) => payload);
  app.report([report(59)], [report(60)]);
  // If the user has to be alerted, the timer isn't changed before that. So if the app is closed now, its next start
  // alerts again.
  expect(changes()).toHaveLength(1 - alerts.length);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(changes()).toMatchObject([{ timerId: 't', timerFinished: true }]);
  const losses = app.actions.filter(guidedCookingActions.reportLostCook.match);
  // A cooker with someone else's cook leads to an alert, an idle one to reportLostCook, never
  // both: one alert and no loss, or no alert and one loss.
  expect([app.alerts(), losses.length]).toEqual([alerts, 1 - alerts.length]);
});

test('each system alert and warning is reported once and removed from its queue', () => {
  const app = openApp([]);
  const overheat = (address: string) => ({
    deviceId: 'hub',
    data: { system_component: 2, system_alert: 1, probe: { address } },
  });
  const warning = { deviceId: 'hub', data: { operating_warning: 12, session_id: 's', probe_address: 'a' } };
  app.dispatch(actions.handleNotificationAlerts({ alerts: [overheat('a')], prevAlerts: [] }));
  app.dispatch(actions.handleNotificationAlerts({ alerts: [overheat('a')], prevAlerts: [overheat('a')] }));
  // The component and the alert are the same as before, but the probe differs, so this counts as
  // new.
  app.dispatch(actions.handleNotificationAlerts({ alerts: [overheat('b')], prevAlerts: [overheat('a')] }));
  app.dispatch(actions.handleNotificationWarnings({ warnings: [warning], prevWarnings: [] }));
  expect(app.alerts()).toEqual(['sa_2_1', 'sa_2_1', 'ow_12']);
  const { shiftSystemAlerts, shiftWarnings } = globalErrorActionCreators;
  const shifts = app.actions.filter(
    (action) => shiftSystemAlerts.match(action) || shiftWarnings.match(action),
  );
  // Four dispatches give four shifts but only three alerts: the repeated one is taken off the
  // queue without being shown again.
  expect(shifts).toHaveLength(4);
});

const OVEN = 'TV11';
const HOUR_SEC = 3600;

test.each([
  ['before the expected end', HOUR_SEC - 1, false, []],
  ['after the expected end', HOUR_SEC + 1, false, ['phone_offline_at_end']],
  ['after the expected end, but the phone is online again', HOUR_SEC + 1, true, []],
])(
  "the user learns that the phone is offline once an oven's cook should have ended: %s",
  async (_, passedSec, isOnlineAgain, codes) => {
    const app = openApp([{ device_id: 'oven', device: { model_number: OVEN }, is_wifi_connected: 0 }]);
    const cookingSessions = [{ remaining_cooking_time: HOUR_SEC, settings: {} }];
    const processObj = { deviceId: 'oven', cookingSessions, timestamp: NOW } as never;
    app.dispatch(processActionCreators.startProcessSuccess({ sessionId: 'bread', processObj }));
    const setOnline = (isInternetReachable: boolean) =>
      app.dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable, details: null }));
    // The cook has to be started before this, because the planned ends are listed once, when the
    // phone goes offline.
    setOnline(false);
    await vi.advanceTimersByTimeAsync(60_000);
    if (isOnlineAgain) setOnline(true);
    // Together with the first minute this makes `passedSec` in total. The cook ends after 3600
    // seconds, so 3599 is still too early and 3601 is just late enough.
    await vi.advanceTimersByTimeAsync(passedSec * 1000 - 60_000);
    expect(app.alerts()).toEqual(codes);
  },
);
