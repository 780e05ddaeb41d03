/*
 * Runs the Bluetooth alert sagas in a test store and checks which notifications the phone shows
 * itself instead of leaving them to the cloud. The notice functions are replaced by recorders that
 * append to one shared list, so a test sets up a state, dispatches actions or runs sagas, and
 * compares that list. Emptying it before each test doesn't touch the module-level `lastSteps` and
 * `alertsInProgress`, which the sagas keep across store instances. Most tests use session `s`,
 * whose rule is already in the store; those with session `new` start without a cook.
 */
import { all, put } from 'typed-redux-saga';
import { beforeEach, expect, test, vi } from 'vitest';
import { hubSessionWatchers } from '@/devices/cooks/tracking/followHub';
import { clockChanged } from '@/state/access/clock';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { startTestStore } from '@/testing/testStore';
import {
  bluetoothAlertSaga,
  scheduleSessionNotificationForBleOnly,
  sendWarningNotificationForBleOnly,
} from './bluetoothAlerts';

/**
 * Vitest moves `vi.mock` above the imports, so the list that its factory uses has to be hoisted as
 * well.
 */
const shown = vi.hoisted((): unknown[][] => []);

vi.mock('@/devices/alerts/notices/cookNotices', () => {
  const show =
    (name: string) =>
    (...details: unknown[]) => {
      shown.push([name, ...details]);
      // The sagas delegate to these functions with `yield*`, which needs an iterable. An empty
      // array ends at once.
      return [];
    };
  return {
    handleClockChange: () => undefined,
    // Async, unlike the others, because the saga runs it through `call` and waits for its promise.
    cancelTriggerNotification: async (id: string) => void shown.push(['cancel', id]),
    sendLocalNotification: show('alert'),
    sendNotificationFromWarning: show('warning'),
    scheduleNotificationFromSession: show('reminder'),
  };
});

beforeEach(() => {
  // Empties the array in place, because the recorders hold a reference to this same array.
  shown.length = 0;
});

interface Situation {
  isOnWifi?: number;
  clientStatus?: ClientStatus;
  /**
   * Null means unknown. Only false counts as cut off from the cloud.
   */
  isInternetReachable?: boolean | null;
  /**
   * If left out, the setting is missing from the state. That allows alerts, because only an
   * explicit false turns them off.
   */
  cooking?: boolean;
}

const openApp = ({
  isOnWifi = 0,
  clientStatus = ClientStatus.CONNECTED,
  isInternetReachable = true,
  cooking,
}: Situation) =>
  startTestStore({
    state: {
      Auth: { user: { settings: [{ notifications: cooking === undefined ? {} : { cooking } }] } },
      Device: { uniqueDevices: { hub: { is_wifi_connected: isOnWifi } } },
      Wifi: { clientStatus, isLinked: clientStatus === ClientStatus.CONNECTED },
      Network: { netInfo: { isInternetReachable } },
      Process: { uniqueProcesses: { s: { cooking_state_notifications: [{ notification_id: 'n' }] } } },
    },
    families: [bluetoothAlertSaga],
  });

const HOUR_MS = 3_600_000;
/**
 * Its rule `n` matches the one that `openApp` stores for cook `s`, so the alert's text is known at
 * once.
 */
const alert = { deviceId: 'hub', sessionId: 's', triggeredNotification: { notification_id: 'n' } };

test.each([
  ['the cloud sends it', { isOnWifi: 1 }, false],
  ['the app is reconnecting to the cloud', { isOnWifi: 1, clientStatus: ClientStatus.CONNECTING }, false],
  ['the app is disconnected from the cloud', { isOnWifi: 1, clientStatus: ClientStatus.DISCONNECTED }, true],
  ['the phone has just lost its network', { isOnWifi: 1, isInternetReachable: false }, true],
  ['it isn’t known yet whether the phone is online', { isOnWifi: 1, isInternetReachable: null }, false],
  ['the hub has no Wi-Fi', {}, true],
  ['the user has turned alerts off', { cooking: false }, false],
])('the phone shows a hub’s alert itself only if the cloud can’t: %s', async (_, situation, isShown) => {
  const app = openApp(situation);
  app.dispatch(bluetoothActionCreators.sendBleOnlyLocalNotification(alert));
  // One microtask lets a saga continue after the mocked cancellation. Timers don't fire, so an
  // alert left to the cloud is still waiting for the hub's report when the list is checked.
  await Promise.resolve();
  expect(shown).toEqual(
    isShown
      ? [
          [
            'alert',
            expect.objectContaining(alert),
            { cooking_state_notifications: [{ notification_id: 'n' }] },
          ],
          ['cancel', 's'],
        ]
      : [],
  );
});

test('an alert is shown once, even if its text arrives in two reports at the same time', async () => {
  const app = openApp({});
  app.dispatch(bluetoothActionCreators.addPendingAlert({ ...alert, sessionId: 'new' }));
  const processObj = { cooking_state_notifications: [{ notification_id: 'n' }] };
  const report = processActionCreators.updateUniqueProcess({ sessionId: 'new', process: {} });
  // With `all`, both puts are queued before either is dispatched. The second report therefore
  // arrives before the first has removed the alert from the pending ones, and only
  // `alertsInProgress` prevents a second display.
  app.run(function* () {
    yield* all([
      put(processActionCreators.startProcessSuccess({ sessionId: 'new', processObj })),
      put(report),
    ]);
  });
  await Promise.resolve();
  expect(shown.filter(([name]) => name === 'alert')).toHaveLength(1);
});

test('an alert that wasn’t handled before the app was closed is shown once if the cloud can’t send it any more', async () => {
  const { dispatch } = openApp({});
  dispatch(bluetoothActionCreators.addPendingAlert(alert));
  dispatch(processActionCreators.restorePendingEnds());
  // Would show the alert again if handling it after the restart had left it among the pending
  // ones.
  dispatch(processActionCreators.updateUniqueProcess({ sessionId: 's', process: {} }));
  await Promise.resolve();
  expect(shown.filter(([name]) => name === 'alert')).toHaveLength(1);
});

test('an alert that arrives offline and without its text is shown later, even if the app restarts online meanwhile', async () => {
  const { dispatch } = openApp({});
  const sessionId = 'new';
  dispatch(processActionCreators.startProcessSuccess({ sessionId, processObj: { deviceId: 'hub' } }));
  // The cook has no rules yet, so the alert is stored with `isOurs` set. From then on the phone is
  // responsible for it, even once the hub is online again.
  dispatch(bluetoothActionCreators.sendBleOnlyLocalNotification({ ...alert, sessionId }));
  const device = { is_wifi_connected: 1 };
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device }));
  dispatch(processActionCreators.restorePendingEnds());
  dispatch(wifiActionCreators.notify({ deviceId: 'hub', device }));
  await Promise.resolve();
  const process = { cooking_state_notifications: [{ notification_id: 'n' }] };
  dispatch(processActionCreators.updateUniqueProcess({ sessionId, process }));
  await Promise.resolve();
  expect(shown.filter(([name]) => name === 'alert')).toHaveLength(1);
});

test.each([
  [
    'the cloud reports the hub as online',
    wifiActionCreators.notify({ deviceId: 'hub', device: { is_wifi_connected: 1 } }),
    0,
  ],
  [
    'the cloud reports the hub as offline',
    deviceActionCreators.updateDevice({ deviceId: 'hub', device: { is_wifi_connected: 0 } }),
    1,
  ],
])('an alert isn’t repeated by a report of the cook that arrives as soon as %s', async (_, action, count) => {
  // The hub has to start online: the alert is then stored as pending and waits in
  // `hasReachedCloud` while the two actions arrive.
  const app = openApp({ isOnWifi: 1 });
  app.dispatch(bluetoothActionCreators.sendBleOnlyLocalNotification(alert));
  app.run(function* () {
    yield* all([
      put(action),
      put(processActionCreators.updateUniqueProcess({ sessionId: 's', process: {} })),
    ]);
  });
  await Promise.resolve();
  expect(shown.filter(([name]) => name === 'alert')).toHaveLength(count);
});

test('an alert that a hub sent while the phone was disconnected is shown, even if the clock was set back', async () => {
  const app = openApp({});
  // The category must be set, even if it is 0: `findPassedAlert` skips rules without one.
  const rules = ['n', 'next'].map((notification_id) => ({ notification_id, notification_category: 0 }));
  const report = (notification_id: string, timestamp: number) => {
    const process = {
      cooking_state_notifications: rules,
      state_notification: { notification_id, is_running: 1 },
      timestamp,
    };
    app.dispatch(processActionCreators.updateUniqueProcess({ sessionId: 's', process }));
    // Calls the watchers directly, as for a hub's report. The session has no
    // `cooking_state_notification_id`, so the reminder watcher returns early and only `catchUp`
    // can add entries.
    app.run(function* () {
      for (const watch of hubSessionWatchers) yield* watch({ deviceId: 'hub', session: { session_id: 's' } });
    });
  };
  report('n', 5 * HOUR_MS);
  // Moves the stored time of the first report from 5 h to 4 h. The next report, at 4 h 10 min,
  // then comes 10 minutes later. Without the shift it would seem 50 minutes earlier, and `catchUp`
  // would see no gap.
  app.dispatch(clockChanged(-HOUR_MS));
  report('next', 4 * HOUR_MS + 600_000);
  await Promise.resolve();
  expect(shown).toEqual([
    ['alert', expect.objectContaining(alert), expect.anything()],
    ['cancel', 's'],
  ]);
});

test('alerts without a hub, a cook or a rule are ignored', () => {
  const app = openApp({});
  // Each entry overrides one field of a valid alert, so each check is tested separately.
  for (const lacking of [{ sessionId: '' }, { triggeredNotification: {} }, { deviceId: '' }]) {
    app.dispatch(bluetoothActionCreators.sendBleOnlyLocalNotification({ ...alert, ...lacking }));
  }
  expect(shown).toEqual([]);
});

test('if the cloud can’t, the phone also shows warnings and reminders itself', () => {
  const globalError = { operating_warning: 11 };
  const session = { session_id: 's', cooking_state_notification_id: 'n' };
  startTestStore({
    families: [
      function* () {
        // Without a `deviceId`, the connection can't be checked, so nothing is shown. The third
        // call is skipped likewise, because its session names no rule.
        yield* sendWarningNotificationForBleOnly({ globalError });
        yield* sendWarningNotificationForBleOnly({ deviceId: 'hub', globalError });
        yield* scheduleSessionNotificationForBleOnly({ deviceId: 'hub', session: { session_id: 's' } });
        yield* scheduleSessionNotificationForBleOnly({ deviceId: 'hub', session });
      },
    ],
  });
  expect(shown).toEqual([
    ['warning', { deviceId: 'hub', globalError }],
    ['reminder', session],
  ]);
});
