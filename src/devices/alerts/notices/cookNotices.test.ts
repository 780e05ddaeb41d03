/*
 * Checks the notifications about cooks: their texts, the moment at which reminders are due, and
 * when they are moved, repeated or cancelled. A simulated phone records what is shown and what is
 * scheduled, and fake timers make the delays exact. Most tests start a store with openApp, feed it
 * reports or alerts, let the sagas run and then read the phone. Starting another store leaves the
 * phone's records in place, so a test can send several reports in a row to the same phone. The
 * later tests deal with lost connections, where the reminders must be worked out from the last
 * report.
 */
import { takeEvery } from 'typed-redux-saga';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { TRIGGER_START_REST } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import {
  bluetoothAlertSaga,
  scheduleSessionNotificationForBleOnly,
} from '@/devices/bluetooth/bluetoothAlerts';
import { i18n } from '@/i18n/i18n';
import type { LocalNotification } from '@/platform/notifications/types';
import { readClock } from '@/state/access/clock';
import { provideStateWriter } from '@/state/access/saveStateNow';
import { getStore } from '@/state/access/store';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import type { HubSession } from '@/state/device/cookReports';
import { networkActionCreators } from '@/state/network/actions';
import { processActionCreators } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { slices } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { startTestStore } from '@/testing/testStore';
import {
  cancelAllReminders,
  scheduleNotificationFromSession,
  sendNotificationFromWarning,
} from './cookNotices';
import { getProbeTitle, getTriggeredNotificationString } from './noticeTexts';
import { calculateScheduledNotificationParams } from './stepReminder';

/**
 * The mock below is moved above the imports by vitest, so an ordinary constant wouldn't exist yet
 * when its factory runs. Hoisting makes the object available to the factory and the tests alike.
 */
const phone = vi.hoisted(() => ({
  isBroken: false,
  shown: [] as LocalNotification[],
  scheduled: new Map<string, [time: number, LocalNotification]>(),
}));

vi.mock('@/platform/notifications', () => ({
  notifications: {
    createChannel: async ({ id }: { id: string }) => id,
    async display(notification: LocalNotification) {
      // The failure comes before the push, so a notification that fails isn't counted as shown.
      if (phone.isBroken) throw new Error('The phone is busy');
      phone.shown.push(notification);
    },
    async schedule(notification: LocalNotification, time: number) {
      // Stores the delay from now in milliseconds instead of the time of day, so the tests can
      // compare plain numbers. An entry with the same ID replaces the earlier one. Nothing fires
      // here: an entry stays until it is cancelled or cleared, even after its time has passed.
      phone.scheduled.set(notification.id, [time - Date.now(), notification]);
    },
    getScheduledIds: async () => [...phone.scheduled.keys()],
    cancel: async (id: string) => phone.scheduled.delete(id),
  },
}));

beforeEach(async () => {
  // The clock is faked before the reminders are cancelled, so that code which reads the time
  // during the cleanup already sees the fixed date.
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 1) });
  phone.shown.length = 0;
  // Also cancels what an earlier test left on the phone, since the phone object is shared by all
  // tests in this module.
  await cancelAllReminders();
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * The rules of the cook as the hub sends them. Alerts and reports name a rule by its
 * notification_id, and the texts depend on its category.
 */
const rules = [
  {
    notification_id: 'off',
    notification_category: Category.REMOVE_FROM_HEAT,
    description: 'Remove from heat',
  },
  {
    notification_id: 'rest',
    notification_category: Category.REST_TIME_COMPLETE,
    description: 'Rested',
    trigger_start: TRIGGER_START_REST,
  },
];
/**
 * Belongs to the session instead of a cooking state, so it is stored in a separate list of the
 * process. Alerts have to be looked up in both lists.
 */
const air = {
  notification_id: 'cold',
  notification_category: Category.AMBIENT_DROP,
  description: 'too cold',
};

/**
 * Starts a store with one hub, two probes and a roast on probe a. The roast has no model number,
 * timestamp or running state, so tests that need them report them first. By default the saga for
 * Bluetooth alerts runs, and a test can pass another generator to run a single saga instead.
 */
const openApp = (family: () => Generator = bluetoothAlertSaga) =>
  startTestStore({
    state: {
      Device: {
        uniqueDevices: { hub: { device_id: 'hub', device: { model_number: 'TV12-4D-HUB' } } },
        accessories: {
          probes: { a: { address: 'a', name: 'Brisket', number: 2 }, b: { address: 'b', number: 3 } },
        },
        notificationCategories: [
          ...rules,
          { notification_category: Category.FLIP_FOOD, description: 'Flip food' },
        ],
      },
      Process: {
        uniqueProcesses: {
          roast: {
            type: 2,
            deviceId: 'hub',
            probe_address: 'a',
            cooking_state_notifications: rules,
            session_notifications: [air],
          },
        },
      },
    },
    families: [family],
  });

// At 300 s the reminder comes one minute ahead, after 240 s. At 301 s it comes at half the time,
// 150 s after rounding down. A step can't outlast its cook, so 400,000 s in a cook of 1000 s gives
// 500 s. Very short steps don't leave a minute: 62 s gives 2 s, but 61 s gives the full 61 s.
test.each([
  [400, 1000, 'promptUser', 200],
  [400_000, 1000, 'promptUser', 500],
  [undefined, 356_400, 'noValidCookTime', 300],
  [1, 1000, 'step', 2],
  [61, 1000, 'preStep', 61],
  [62, 1000, 'preStep', 2],
  [300, 1000, 'preStep', 240],
  [301, 1000, 'promptUser', 150],
])('a step due in %s s of a cook of %s s gets the reminder "%s" after %i s', (step, total, kind, delay) => {
  const { variant, delayInSeconds, content } = calculateScheduledNotificationParams({
    stepRemainingTime: step,
    totalRemainingTime: total,
    instruction: 'Arroser à l’huile_d’olive',
  });
  // The position of each name has to match the number of its variant, so the order of this list is
  // part of the check.
  const kinds = ['noValidCookTime', 'promptUser', 'preStep', 'step'];
  expect([kinds[variant], delayInSeconds]).toEqual([kind, delay]);
  // The instruction is worked into a sentence: its first letter becomes small and the underscore
  // becomes a space, while accents and apostrophes survive.
  if (kind === 'step') {
    expect(content.body).toBe('arroser à l’huile d’olive! Check for instructions and next steps.');
  }
});

test.each([
  ['off', false, 'It’s Time', 'For Brisket (Probe 2): Remove from heat', true],
  ['off', true, 'Get Ready', 'For Brisket (Probe 2), coming up soon: Remove from heat', false],
  [
    'rest',
    false,
    'Resting Complete',
    'For Brisket (Probe 2): Your food has rested and is ready to serve.',
    false,
  ],
  ['cold', false, 'Ambient Alert', 'For Brisket (Probe 2) too cold', false],
])(
  'the notification for the rule "%s" (reminder: %s) has the title "%s"',
  async (id, is_reminder, title, body, isCritical) => {
    const triggeredNotification = { notification_id: id, is_reminder };
    // A reminder for the same cook is already waiting. Showing the alert must cancel it, or the
    // user would be told about the same step twice.
    phone.scheduled.set('roast', [0, {} as LocalNotification]);
    const { dispatch } = openApp();
    const alert = { deviceId: 'hub', sessionId: 'roast', triggeredNotification };
    dispatch(bluetoothActionCreators.sendBleOnlyLocalNotification(alert));
    // Advancing by 0 ms runs the pending promises and sagas without moving the clock.
    await vi.advanceTimersByTimeAsync(0);
    expect(phone.shown).toMatchObject([{ id, title, body, isCritical, data: { groupId: 'roast' } }]);
    expect(phone.scheduled.size).toBe(0);
  },
);

test("a user with several hubs reads the hub's name in the notification", async () => {
  const { dispatch } = openApp();
  // Both hubs have the same model, so their own names are what tells them apart. With a single
  // hub, as in the test above, the text leaves the name out.
  const hub = (device_name: string) => ({ device: { model_number: 'TV12-4D-HUB', device_name } });
  const uniqueDevices = { hub: hub('Smoker'), other: hub('Grill') };
  dispatch(deviceActionCreators.setDeviceState({ uniqueDevices }));
  const triggeredNotification = { notification_id: 'off', is_reminder: false };
  const alert = { deviceId: 'hub', sessionId: 'roast', triggeredNotification };
  dispatch(bluetoothActionCreators.sendBleOnlyLocalNotification(alert));
  await vi.advanceTimersByTimeAsync(0);
  expect(phone.shown).toMatchObject([{ body: 'For Brisket (Probe 2, Smoker): Remove from heat' }]);
});

test('an alert is shown even if its cook ends at the same moment', async () => {
  const { dispatch } = openApp();
  const triggeredNotification = { notification_id: 'off', is_reminder: false };
  const alert = { deviceId: 'hub', sessionId: 'roast', triggeredNotification };
  dispatch(bluetoothActionCreators.sendBleOnlyLocalNotification(alert));
  // Follows the alert without a pause, before the asynchronous display can finish. The
  // notification therefore mustn't depend on the cook's record being there until the end.
  dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'roast' }));
  await vi.advanceTimersByTimeAsync(0);
  expect(phone.shown).toMatchObject([{ id: 'off', title: 'It’s Time' }]);
});

test('an alert that arrives before its rule is shown as soon as the hub has sent the rule', async () => {
  const { dispatch } = openApp();
  // No rule with this ID exists yet, so there is no text to show. The alert has to wait, and four
  // seconds of waiting must neither show nor discard it.
  const triggeredNotification = { notification_id: 'hot', is_reminder: false };
  const alert = { deviceId: 'hub', sessionId: 'roast', triggeredNotification };
  dispatch(bluetoothActionCreators.sendBleOnlyLocalNotification(alert));
  await vi.advanceTimersByTimeAsync(4000);
  expect(phone.shown).toEqual([]);
  const process = { session_notifications: [air, { ...air, notification_id: 'hot' }] };
  dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'roast', process }));
  await vi.advanceTimersByTimeAsync(0);
  expect(phone.shown).toMatchObject([{ id: 'hot', title: 'Ambient Alert' }]);
});

/**
 * Builds the part of a report that says which rule comes next or is in progress. For "rest", 0
 * means that resting hasn't begun and 1 that it has.
 */
const isRunning = (notification_id: string, is_running: number) => ({
  state_notification: { notification_id, is_running },
});

test.each([
  ['the food has yet to come off the heat', isRunning('rest', 0), ['off']],
  ['the food is already resting', isRunning('rest', 1), []],
  ['the cook is over', undefined, []],
])(
  'an alert whose rule arrives only after an app restart is shown if it still matters: %s',
  async (_, state, expectedIds) => {
    const { dispatch, getState, stop } = openApp();
    const report = (process: CookProcess) =>
      getStore().dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'roast', process }));
    // Empties the rules before the alert arrives, so that it can't be shown before the restart.
    report({ cooking_state_notifications: [] });
    const triggeredNotification = { notification_id: 'off', is_reminder: false };
    const alert = { deviceId: 'hub', sessionId: 'roast', triggeredNotification };
    // Starts with the current state and is then replaced at each save. It ends up as what the app
    // would find in its storage after the restart.
    let written = getState();
    provideStateWriter(() => {
      written = getState();
    });
    onTestFinished(() => provideStateWriter(() => undefined));
    dispatch(bluetoothActionCreators.sendBleOnlyLocalNotification(alert));
    // Stops the first app before the second one starts, so that its sagas can't react to the
    // reports below.
    stop();

    const { Process, Bluetooth } = written;
    // Copies just those fields of the Bluetooth state that the slice declares as persistent. An
    // alert kept anywhere else in the slice would be lost here, as in a real restart.
    const stored = slices.Bluetooth.persist.own.only.map((field) => [
      field,
      Bluetooth[field as 'untoldAlerts'],
    ]);
    startTestStore({
      state: { Process, Bluetooth: Object.fromEntries(stored) },
      families: [bluetoothAlertSaga],
    });
    // In the third case the cook is removed before its rules arrive, so nothing is left to warn
    // about.
    if (!state) getStore().dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'roast' }));
    // The rules arrive in pieces: first the one for the removal, then the whole list twice. The
    // alert must come through once and not again with each repetition.
    report({ ...state, cooking_state_notifications: rules.slice(0, 1) });
    for (let repetition = 0; repetition < 2; repetition += 1) {
      report({ cooking_state_notifications: rules });
      await vi.advanceTimersByTimeAsync(1000);
    }
    expect(phone.shown.map(({ id }) => id)).toEqual(expectedIds);
    // The list has to be empty in all three cases. An alert that no longer matters is dropped, not
    // kept for later.
    expect(getStore().getState().Bluetooth.untoldAlerts).toEqual([]);
  },
);

test('a reminder of food that should already be off the heat says "now", not "soon"', async () => {
  const { dispatch } = openApp();
  // The cook has already moved on to resting, which comes after the removal. The reminder is
  // therefore late, and it gets the title and the critical mark of the alert itself.
  const process = { state_notification: { notification_id: 'rest' } };
  dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'roast', process }));
  const triggeredNotification = { notification_id: 'off', is_reminder: true };
  const alert = { deviceId: 'hub', sessionId: 'roast', triggeredNotification };
  dispatch(bluetoothActionCreators.sendBleOnlyLocalNotification(alert));
  await vi.advanceTimersByTimeAsync(0);
  expect(phone.shown).toMatchObject([{ id: 'off', title: 'It’s Time', isCritical: true }]);
});

// A default name is left alone only if its number matches the probe's. "Probe 1" on probe 2 counts
// as a name that the user chose, so the number is added to prevent a mix-up.
test.each([
  ['Brisket', 2, 'Brisket (Probe 2)'],
  ['Probe 1', 2, 'Probe 1 (Probe 2)'],
  ['Probe 1', 1, 'Probe 1'],
  [undefined, 3, 'Probe (Probe 3)'],
])('a probe named %s with the number %i is called "%s"', (name, number, title) => {
  expect(getProbeTitle({ address: 'a', name, number })).toBe(title);
});

test('a probe with its English default name counts as unnamed, even on a French phone', () => {
  // Returns the French word for every text, which is enough to tell a translated name from the
  // stored English one.
  vi.spyOn(i18n, 't').mockReturnValue('Sonde');
  onTestFinished(() => void vi.restoreAllMocks());
  expect(getProbeTitle({ address: 'a', name: 'Probe 1', number: 1 })).toBe('Sonde 1');
  expect(getProbeTitle({ address: 'a', name: 'Rôti', number: 1 })).toBe('Rôti (Sonde 1)');
});

test('the alert of a cook names the step, even if nobody knows whether the cook came from a preset or a recipe', () => {
  // The stage is known but the category of the cook is not. The title must then come from the
  // step's own notification category.
  const step = { notificationCategory: Category.FLIP_FOOD, cookingStage: 'during' } as const;
  const text = getTriggeredNotificationString({ ...step, category: undefined, description: 'Turn the fish' });
  expect(text).toMatchObject({ title: 'Flip Food', body: 'Turn the fish' });
});

// Five warnings lead to three notifications. The first fails, the second is the same and gets
// through, the third concerns another probe, the fourth repeats the second and is dropped, and the
// fifth has another alert number. A warning may be remembered as shown only after the phone has
// accepted it.
test('each probe and each warning has its own notification, and one that couldn’t be shown is tried again at the next warning', async () => {
  const sendWarning = async (system_alert: number, address: string) => {
    const globalError = { system_component: 2, system_alert, probe: { address } };
    // Runs the saga once in a newly started store, as if the warning had just arrived.
    openApp(() => sendNotificationFromWarning({ deviceId: 'hub', globalError }));
    await vi.advanceTimersByTimeAsync(0);
  };
  phone.isBroken = true;
  await sendWarning(1, 'a');
  phone.isBroken = false;
  await sendWarning(1, 'a');
  await sendWarning(1, 'b');
  await sendWarning(1, 'a');
  await sendWarning(2, 'a');
  expect(phone.shown.map(({ title, body }) => `${title}: ${body}`)).toEqual([
    "Sensor Overheat: The thermometer is detecting heat that's too high. Please check on Brisket (Probe 2)",
    "Sensor Overheat: The thermometer is detecting heat that's too high. Please check on Probe (Probe 3)",
    expect.stringContaining('Sensor Operating Error: Oh no! Brisket (Probe 2) is not working properly.'),
  ]);
});

test('a cook has one reminder, which moves with its step and fires once', async () => {
  const report = async (remaining_time: number, cooking_state_is_running?: number) => {
    const session: HubSession = {
      session_id: 'roast',
      cooking_state_notification_id: 'off',
      cooking_state_is_running,
      remaining_time,
      remaining_cooking_time: remaining_time,
    };
    // Each report starts the saga again, while the phone keeps what earlier reports scheduled. The
    // entry is read under the ID of the cook.
    openApp(() => scheduleNotificationFromSession(session));
    await vi.advanceTimersByTimeAsync(0);
    return phone.scheduled.get('roast')?.[0];
  };
  // The step hasn't started yet, because the grill is still cold.
  expect(await report(0, 0)).toBeUndefined();
  // Half of the 1000 s that are left. The next report, with 800 s left, moves the same entry to
  // 400 s instead of adding a second one.
  expect(await report(1000, 1)).toBe(500_000);
  expect(await report(800)).toBe(400_000);
  // With 300 s or less left, the reminder comes one minute ahead: 200 − 60 = 140 s.
  expect(await report(200)).toBe(140_000);
  expect(phone.scheduled.get('roast')?.[1].title).toBe('GET READY • Brisket (Probe 2)');
  // Goes one second past the 140 s, so the reminder counts as fired. The simulated phone keeps old
  // entries, so the map is cleared by hand.
  await vi.advanceTimersByTimeAsync(141_000);
  phone.scheduled.clear();
  // The same step reports 200 s once more, but its reminder has already been given and isn't
  // repeated.
  expect(await report(200)).toBeUndefined();
  // The notification for the step itself is separate from the reminder ahead of it, so it is still
  // scheduled, with the shortest delay of 2 s.
  expect(await report(1)).toBe(2000);
});

test('the reminder of resting food says that it can be served soon', async () => {
  // With 200 s left this is the reminder one minute ahead. For the rule "rest" its text has to
  // speak of serving, not of an instruction to follow.
  const session = { session_id: 'roast', cooking_state_notification_id: 'rest', remaining_time: 200 };
  openApp(() => scheduleNotificationFromSession(session));
  await vi.advanceTimersByTimeAsync(0);
  expect(phone.scheduled.get('roast')?.[1].body).toBe("It's almost time to serve your food.");
});

test('a phone that was offline for a moment cancels its reminders when the cloud is back', async () => {
  const remaining_time = 1000;
  const session = { session_id: 'roast', cooking_state_notification_id: 'rest', remaining_time };
  const report = async (isInternetReachable: boolean) => {
    const { dispatch } = openApp(function* () {
      // The saga runs on demand, after the connection has been set up. It decides by the state at
      // that moment whether the phone has to remind the user itself.
      yield* takeEvery('REPORT', () => scheduleSessionNotificationForBleOnly({ deviceId: 'hub', session }));
    });
    // The hub is online in all three reports. What changes is whether the phone can reach the
    // internet.
    dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device: { is_wifi_connected: 1 } }));
    dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable, details: null }));
    dispatch({ type: 'REPORT' });
    await vi.advanceTimersByTimeAsync(0);
    return phone.scheduled.get('roast')?.[0];
  };
  // Without internet the phone schedules the reminder at half of the 1000 s. With internet the
  // same report removes it again.
  expect(await report(false)).toBe(500_000);
  expect(await report(true)).toBeUndefined();
  // The cancelled reminder would have fired by now. That mustn't prevent the next one.
  await vi.advanceTimersByTimeAsync(600_000);
  expect(await report(false)).toBe(500_000);
});

test('all reminders until a step in ten hours are scheduled in advance, and move with each report', async () => {
  const report = async (hours: number) => {
    const session = {
      session_id: 'roast',
      cooking_state_notification_id: 'off',
      remaining_time: hours * 3600,
    };
    openApp(() => scheduleNotificationFromSession(session));
    await vi.advanceTimersByTimeAsync(0);
    // Converts the delays to hours with two decimals, in the order in which they were scheduled.
    return [...phone.scheduled.values()].map(([ms]) => Number((ms / 3_600_000).toFixed(2)));
  };
  // Each reminder halves the time that is left: 5 h, then 7.5 h, 8.75 h and so on. After 9.92 h
  // fewer than 300 s remain, so the last one comes a minute before the step, at 9.98 h.
  expect(await report(10)).toEqual([5, 7.5, 8.75, 9.38, 9.69, 9.84, 9.92, 9.98]);
  // The hub is disconnected until the first reminder has fired.
  await vi.advanceTimersByTimeAsync(6 * 3_600_000);
  // Four of the ten hours are left after six. The new list replaces the old one completely, as a
  // leftover entry would show up as an additional number.
  expect(await report(4)).toEqual([2, 3, 3.5, 3.75, 3.88, 3.94, 3.98]);
});

test('while reports keep coming, no reminder fires at half the time, but one is always scheduled', async () => {
  const session = { session_id: 'roast', cooking_state_notification_id: 'off' };
  let remaining_time = 700;
  const { dispatch } = openApp(function* () {
    yield* takeEvery('REPORT', () => scheduleNotificationFromSession({ ...session, remaining_time }));
  });
  // The remaining time falls by 5 s while the clock moves on by 5 s, like a hub that reports
  // regularly. Each report pushes the reminder at half the time further away, so it isn't reached.
  for (; remaining_time >= 300; remaining_time -= 5) {
    dispatch({ type: 'REPORT' });
    await vi.advanceTimersByTimeAsync(5000);
    // A gap would be dangerous to the user: if the reports stopped right then, no reminder would
    // come.
    expect(phone.scheduled.size).toBeGreaterThan(0);
  }
  const planned = [...phone.scheduled.values()].map(([ms, { title }]) => [ms, title]);
  // At 300 s the rule of one minute ahead takes over, which gives 240 s. The earlier prompts must
  // be gone by then.
  expect(planned).toEqual([[240_000, 'GET READY • Brisket (Probe 2)']]);
});

/**
 * A remaining time that counts as unknown. The first table in this module expects the kind
 * "noValidCookTime" for it.
 */
const UNKNOWN_SEC = 356_400;
/**
 * The two ways of losing a cook: the hub drops out, or the phone loses its own connection. Both
 * have to lead to the same reminders.
 */
const hubDisconnected = deviceActionCreators.updateDevice({
  deviceId: 'hub',
  device: { is_wifi_connected: 0 },
});
const cloudDisconnected = wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED });

// The time since the last report is subtracted first. Of 1000 s reported 100 s ago, 900 s are
// left, and half of that is 450 s. After 2000 s the step is over and there is no reminder. An
// unknown time gives a fixed 300 s, unless the report is as old as 20 hours.
test.each([
  ['the hub is offline', hubDisconnected, 1000, 100, 450_000],
  ['the phone has lost its connection to the cloud', cloudDisconnected, 1000, 100, 450_000],
  ['the step ended long ago', hubDisconnected, 1000, 2000, undefined],
  ['the step’s remaining time is unknown', hubDisconnected, UNKNOWN_SEC, 3600, 300_000],
  [
    'the step’s remaining time was unknown yesterday, and the hub is switched off',
    hubDisconnected,
    UNKNOWN_SEC,
    20 * 3600,
    undefined,
  ],
])(
  'a disconnected cook gets a reminder based on its last report, if it is still due: %s',
  async (_, loss, remaining_time, ago, expected) => {
    const { dispatch } = openApp();
    dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device: { is_wifi_connected: 1 } }));
    const state_notification = { notification_id: 'off', is_running: 1, remaining_time };
    const process = { model_number: 'TV12-4D-HUB', state_notification, timestamp: Date.now() - ago * 1000 };
    dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'roast', process }));
    await vi.advanceTimersByTimeAsync(0);
    // As long as the connection holds, a report alone schedules nothing on the phone.
    expect(phone.scheduled.size).toBe(0);
    // The loss is reported twice, 20 s apart. Working the reminder out again would give half of
    // 880 s, which is 440 s, so the unchanged 450 s shows that the second report left it alone.
    for (const time of [0, 20_000]) {
      await vi.advanceTimersByTimeAsync(time);
      // Several workers may report the same lost connection. The reminder stays the same.
      dispatch(loss);
      await vi.advanceTimersByTimeAsync(0);
      expect(phone.scheduled.get('roast')?.[0]).toBe(expected);
    }
  },
);

test('the reminder of a disconnected cook fires at the right time, even if the phone’s clock is set back', async () => {
  const { dispatch } = openApp();
  const state_notification = { notification_id: 'off', is_running: 1, remaining_time: 1000 };
  const process = { model_number: 'TV12-4D-HUB', state_notification, timestamp: Date.now() };
  dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'roast', process }));
  dispatch(cloudDisconnected);
  await vi.advanceTimersByTimeAsync(100_000);
  // The delay was stored when the connection was lost, so it is still half of the full 1000 s.
  expect(phone.scheduled.get('roast')?.[0]).toBe(500_000);
  // The clock is read before and after the change, so that the jump can be noticed. Compared with
  // the new time of day, the last report would seem to come from the future.
  readClock();
  vi.setSystemTime(Date.now() - 3_600_000);
  readClock();
  await vi.advanceTimersByTimeAsync(0);
  // 100 s have really passed, whatever the clock says. Of the remaining 900 s, half is 450 s.
  expect(phone.scheduled.get('roast')?.[0]).toBe(450_000);
});

test('if a recipe continues without its probe, the reminders of the ended cook are cancelled', async () => {
  const { dispatch } = openApp();
  const reportCook = (process: CookProcess) =>
    dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'roast', process }));
  const state_notification = { notification_id: 'off', is_running: 1, remaining_time: 1000 };
  reportCook({ model_number: 'TV12-4D-HUB', inSession: true, state_notification, timestamp: Date.now() });
  dispatch(cloudDisconnected);
  await vi.advanceTimersByTimeAsync(0);
  // Makes sure that there is something to cancel, or the check at the end would prove nothing.
  expect(phone.scheduled.has('roast')).toBe(true);
  // The process stays in the store, because the recipe goes on. The end of the cook shows only in
  // inSession.
  reportCook({ inSession: false });
  await vi.advanceTimersByTimeAsync(0);
  expect([...phone.scheduled.keys()]).toEqual([]);
});

/**
 * A cook with two temperature steps, the flip at 90 and the removal at 130, followed by a rest
 * with a timer. The hub reports the time to the next step, so the time to the removal has to be
 * estimated.
 */
const steak = [
  {
    notification_id: 'turn',
    notification_category: Category.FLIP_FOOD,
    condition: { internal_temp: { gte: 90 } },
  },
  { ...rules[0], notification_id: 'off', condition: { internal_temp: { gte: 130 } } },
  { ...rules[1], notification_id: 'rest', timer: 300 },
];
/**
 * Gives the removal a time of its own, in seconds after the flip. With 240 it comes four minutes
 * after the flip, whatever the temperatures suggest.
 */
const fromMove = (estimated_time: number) =>
  steak.map((rule) => (rule.notification_id === 'off' ? { ...rule, estimated_time } : rule));

// The flip is due in 10 minutes, so its reminder comes after 9, and the one for the removal after
// 10 + 24 − 1 = 33. A quarter of an hour later the flip is over and 33 − 15 = 18 minutes are left.
// Without the total, the pace so far counts: from 50 to 90 in 10 minutes, so another 10 to 130,
// which gives 19. A known estimate of four minutes gives 10 + 4 − 1 = 13.
test.each([
  // The steak takes half an hour from the flip at 90 °F to 140 °F, so it reaches 130 °F after 24 minutes.
  ['now', 0, { remaining_cooking_time: 2400 }, steak, { flip: 9, off: 33 }],
  ['a quarter of an hour ago', 900, { remaining_cooking_time: 2400 }, steak, { off: 18 }],
  [
    'now, without the remaining time of the whole cook,',
    0,
    { remaining_cooking_time: UNKNOWN_SEC },
    steak,
    { flip: 9, off: 19 },
  ],
  [
    'now, and will be over a hotter fire by then,',
    0,
    { remaining_cooking_time: 2400 },
    fromMove(240),
    { flip: 9, off: 13 },
  ],
])(
  'a steak that was last reported %s also gets a reminder to remove it from the heat',
  async (_, ago, time, rules, expected) => {
    const { dispatch } = openApp();
    const process: CookProcess = {
      model_number: 'TV12-4D-HUB',
      cooking_state_notifications: rules,
      state_notification: { notification_id: 'turn', is_running: 1, remaining_time: 600 },
      internal_temp: 50,
      target_temp: 140,
      timestamp: Date.now() - ago * 1000,
      ...time,
    };
    dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'roast', process }));
    dispatch(cloudDisconnected);
    await vi.advanceTimersByTimeAsync(0);
    const last: Record<string, number> = {};
    for (const [ms, { title, body }] of phone.scheduled.values()) {
      // Keeps the reminders that come one minute ahead and skips the prompts at half the time. The
      // body tells the flip from the removal, and the delay is converted to minutes.
      if (title?.startsWith('GET READY')) last[body?.includes('flip') ? 'flip' : 'off'] = ms / 60_000;
    }
    expect(last).toEqual(expected);
  },
);

test('after the flip reminder has fired, new reports only schedule the one for the removal', async () => {
  const report = async (remaining_time: number) => {
    const session = { session_id: 'roast', cooking_state_notification_id: 'turn', remaining_time };
    const { dispatch } = openApp(function* () {
      yield* takeEvery('REPORT', () =>
        scheduleNotificationFromSession({ ...session, remaining_cooking_time: remaining_time + 1800 }),
      );
    });
    const process = { cooking_state_notifications: steak, target_temp: 140 };
    dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'roast', process }));
    dispatch({ type: 'REPORT' });
    await vi.advanceTimersByTimeAsync(0);
    // The removal is the later of the two steps, so its reminder has the longest delay.
    return Math.max(...[...phone.scheduled.values()].map(([ms]) => ms / 1000));
  };
  // 100 s to the flip, then 40 of the 50 degrees up to 140, which take 1440 of the 1800 s, less
  // the minute ahead.
  expect(await report(100)).toBe(100 + 1440 - 60);
  // The flip reminder was due after 100 − 60 = 40 s, so it has fired by now.
  await vi.advanceTimersByTimeAsync(50_000);
  // Clears the phone, so that whatever is found afterwards comes from the second report.
  // Cancelling mustn't make the app forget that the flip reminder has already fired.
  await cancelAllReminders();
  expect(await report(50)).toBe(50 + 1440 - 60);
  expect([...phone.scheduled.values()].some(([, { body }]) => body?.includes('flip'))).toBe(false);
});
