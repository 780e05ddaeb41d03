/*
 * Checks when the phone tells a hub's alerts by itself and that it tells each of them once.
 * `openApp` starts a store with one hub, one cook `s` and its rule `n`, and runs `ownAlertSaga` on
 * it. The tests then dispatch what the hub, the cloud or a restart would bring. The notices are
 * replaced by functions that write to `shown`, so the order and the details of what was told can
 * be compared.
 */
import { all, put } from 'typed-redux-saga';
import { beforeEach, expect, test, vi } from 'vitest';
import { hubSessionWatchers } from '@/devices/cooks/tracking/followHub';
import { clockSet } from '@/state/access/clock';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { startTestStore } from '@/testing/testStore';
import {
  ownAlertSaga,
  scheduleSessionNotificationForBleOnly,
  sendWarningNotificationForBleOnly,
} from './ownAlerts';

/**
 * Vitest moves `vi.mock` above the imports, so the list that its factory uses must be hoisted as
 * well. The tests share this one array, which is why it is emptied in place before each of them.
 */
const shown = vi.hoisted((): unknown[][] => []);

vi.mock('@/devices/alerts/notices/cookNotices', () => {
  const show =
    (name: string) =>
    (...details: unknown[]) => {
      shown.push([name, ...details]);
      // The sagas delegate to these functions with `yield*`, which needs something iterable. An
      // empty array ends the delegation at once.
      return [];
    };
  return {
    followClock: () => undefined,
    cancelTriggerNotification: async (id: string) => void shown.push(['cancel', id]),
    sendLocalNotification: show('alert'),
    sendNotificationFromWarning: show('warning'),
    scheduleNotificationFromSession: show('reminder'),
  };
});

beforeEach(() => {
  shown.length = 0;
});

interface Situation {
  isOnWifi?: number;
  clientStatus?: ClientStatus;
  isInternetReachable?: boolean | null;
  cooking?: boolean;
}

/**
 * By default the hub is off Wi-Fi while the phone's own link works, so the phone has to tell the
 * alerts. Leaving out `cooking` stores no choice of the user, which differs from `false`: only
 * `false` refuses alerts.
 */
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
    families: [ownAlertSaga],
  });

const HOUR_MS = 3_600_000;
const alert = { deviceId: 'hub', sessionId: 's', triggeredNotification: { notification_id: 'n' } };

// Only a definite loss makes the phone speak: `CONNECTING` isn't `DISCONNECTED`, and an unknown
// network (`null`) isn't `false`. In the rows that leave the alert to the cloud, the saga is still
// waiting for the cloud's word when the test looks, so nothing is shown.
test.each([
  ['the cloud pushes it', { isOnWifi: 1 }, false],
  [
    'the cloud pushes it while the app renews its link',
    { isOnWifi: 1, clientStatus: ClientStatus.CONNECTING },
    false,
  ],
  ['the app’s link is down', { isOnWifi: 1, clientStatus: ClientStatus.DISCONNECTED }, true],
  ['the phone has lost its network a moment ago', { isOnWifi: 1, isInternetReachable: false }, true],
  ['the phone doesn’t know its network yet', { isOnWifi: 1, isInternetReachable: null }, false],
  ['the hub is off Wi-Fi', {}, true],
  ['the user wants none', { cooking: false }, false],
])('a hub’s alert when %s', async (_, situation, isShown) => {
  const app = openApp(situation);
  app.dispatch(bluetoothActionCreators.sendBleOnlyLocalNotification(alert));
  await Promise.resolve();
  // `tell` cancels the cook's reminder after the alert, hence the second entry. The alert is
  // matched loosely because the saga adds the time at which it was heard.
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

test('an alert whose words come with two reports at once is told once', async () => {
  const app = openApp({});
  app.dispatch(bluetoothActionCreators.oweAlert({ ...alert, sessionId: 'new' }));
  const processObj = { cooking_state_notifications: [{ notification_id: 'n' }] };
  const report = processActionCreators.updateUniqueProcess({ sessionId: 'new', process: {} });
  // Both reports arrive in one go, and either could find the owed alert due. `tellDueAlerts` marks
  // and settles what it has selected before it tells it, so the other report finds an empty list.
  app.run(function* () {
    yield* all([
      put(processActionCreators.startProcessSuccess({ sessionId: 'new', processObj })),
      put(report),
    ]);
  });
  await Promise.resolve();
  expect(shown.filter(([name]) => name === 'alert')).toHaveLength(1);
});

test('an alert that is owed since the last start, and that the cloud can’t tell any more, is told once', async () => {
  const { dispatch } = openApp({});
  dispatch(bluetoothActionCreators.oweAlert(alert));
  // Starting the app and a new report of the cook can each bring up an owed alert. The first to
  // tell it also settles it, which leaves nothing for the second.
  dispatch(processActionCreators.resumeOwedEnds());
  dispatch(processActionCreators.updateUniqueProcess({ sessionId: 's', process: {} }));
  await Promise.resolve();
  expect(shown.filter(([name]) => name === 'alert')).toHaveLength(1);
});

test('an alert that came without its words while the cloud was away is told, also when the app starts anew and that is back', async () => {
  const { dispatch } = openApp({});
  const sessionId = 'new';
  dispatch(processActionCreators.startProcessSuccess({ sessionId, processObj: { deviceId: 'hub' } }));
  // The cook has no rules yet, so the alert can't be worded. `decideAlert` keeps it as owed and
  // marks it `isOurs`, because the hub is off Wi-Fi at this moment. That mark outlasts the hub's
  // return to Wi-Fi below: the alert isn't left to the cloud, and the phone tells it when the
  // rules arrive.
  dispatch(bluetoothActionCreators.sendBleOnlyLocalNotification({ ...alert, sessionId }));
  const device = { is_wifi_connected: 1 };
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device }));
  dispatch(processActionCreators.resumeOwedEnds());
  dispatch(wifiActionCreators.notify({ deviceId: 'hub', device }));
  await Promise.resolve();
  const process = { cooking_state_notifications: [{ notification_id: 'n' }] };
  dispatch(processActionCreators.updateUniqueProcess({ sessionId, process }));
  await Promise.resolve();
  expect(shown.filter(([name]) => name === 'alert')).toHaveLength(1);
});

// The hub starts on Wi-Fi, so the alert waits for the cloud. Word from the cloud settles it and
// the phone stays silent (0). A loss of the hub's Wi-Fi makes the phone tell it (1). The report
// that comes along must add nothing, because the alert is still in `underWay`.
test.each([
  ['the cloud tells it', wifiActionCreators.notify({ deviceId: 'hub', device: { is_wifi_connected: 1 } }), 0],
  [
    'the cloud has lost it',
    deviceActionCreators.updateDevice({ deviceId: 'hub', device: { is_wifi_connected: 0 } }),
    1,
  ],
])('a report of the cook that comes as soon as %s rings no second time', async (_, news, count) => {
  const app = openApp({ isOnWifi: 1 });
  app.dispatch(bluetoothActionCreators.sendBleOnlyLocalNotification(alert));
  app.run(function* () {
    yield* all([put(news), put(processActionCreators.updateUniqueProcess({ sessionId: 's', process: {} }))]);
  });
  await Promise.resolve();
  expect(shown.filter(([name]) => name === 'alert')).toHaveLength(count);
});

test('what a hub has called for while the phone was away is told, though somebody has set the clock back', async () => {
  const app = openApp({});
  // Category 0 is a category like others: `findPassedAlert` skips only rules that have none.
  const rules = ['n', 'next'].map((notification_id) => ({ notification_id, notification_category: 0 }));
  const report = (notification_id: string, timestamp: number) => {
    const process = {
      cooking_state_notifications: rules,
      state_notification: { notification_id, is_running: 1 },
      timestamp,
    };
    // The cook must be in the store before the watchers run, because `catchUp` reads its step and
    // timestamp from there and not from the session.
    app.dispatch(processActionCreators.updateUniqueProcess({ sessionId: 's', process }));
    app.run(function* () {
      for (const hear of hubSessionWatchers) yield* hear({ deviceId: 'hub', session: { session_id: 's' } });
    });
  };
  report('n', 5 * HOUR_MS);
  // The first report stood at 5 hours, and `moveStands` shifts that to 4. The next report, at 4
  // hours and 10 minutes, is then 10 minutes later, which counts as an absence. Unshifted, it
  // would seem to come 50 minutes before the first, and the alert `n` that was passed meanwhile
  // would go untold.
  app.dispatch(clockSet(-HOUR_MS));
  report('next', 4 * HOUR_MS + 600_000);
  await Promise.resolve();
  expect(shown).toEqual([
    ['alert', expect.objectContaining(alert), expect.anything()],
    ['cancel', 's'],
  ]);
});

test('what names no cook or no rule is no alert', () => {
  const app = openApp({});
  // Each case blanks one of the three parts that an alert needs, and the saga returns before it
  // notes the alert as heard.
  for (const lacking of [{ sessionId: '' }, { triggeredNotification: {} }, { deviceId: '' }]) {
    app.dispatch(bluetoothActionCreators.sendBleOnlyLocalNotification({ ...alert, ...lacking }));
  }
  expect(shown).toEqual([]);
});

test('warnings and reminders are shown by the phone, too', () => {
  const globalError = { operating_warning: 11 };
  const session = { session_id: 's', cooking_state_notification_id: 'n' };
  startTestStore({
    families: [
      function* () {
        // The first call of each pair lacks something required, a `deviceId` here and the rule's
        // ID for the reminder, so only two of the four calls show anything.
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
