/*
 * Runs the timer sagas in a test store and checks what users would notice: the timers in the state
 * and the notifications scheduled on the phone. `cook` sets up a recipe with a connected pot and
 * replaces the phone's notifications with a map. The tests then dispatch actions, or press the
 * button of an oven step through `press`, flush the sagas and compare timers and reminders. Time
 * is faked and starts at `NOW`, so the expected reminders are offsets in milliseconds from there.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { notifications } from '@/platform/notifications';
import { readClock } from '@/state/access/clock';
import { deviceActionCreators } from '@/state/device/actions';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { type GuidedTimer, NO_END } from '@/state/globalTimer/types';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { buildGuidedSession } from '@/state/guidedCooking/session';
import type { CommandProperties, Recipe } from '@/state/recipe/types';
import { startTestStore } from '@/testing/testStore';
import { globalTimerSaga } from './globalTimerSaga';
import { checkTimer, finishStepTimer, ovenTimerSaga } from './ovenTimers';
import { stepTimerSaga } from './stepTimers';

// Use a monotonic clock, as phones have. In browsers the app has to estimate it.
vi.mock('@/platform/monotonicClock', () => ({ monotonicClock: { now: () => performance.now() } }));

const NOW = Date.UTC(2026, 11, 24, 18);
/**
 * `createTimer` looks up cooking ranges by this model, so the minimum and default times expected
 * below depend on it.
 */
const MODEL = 'TP21-6-WIFI';
const ids = { recipeId: 'stew', guidedId: 'guided' };

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
});
afterEach(() => vi.useRealTimers());

type Step = Partial<Recipe['steps'][number]>;

/**
 * Starts the sagas with a session in which no step is done yet. `device` is merged into the pot's
 * state and `process` becomes the state of the cooking process, so a test can begin with a stopped
 * cooker or a waiting oven.
 */
function cook(steps: Step[], device: object = {}, process: object = {}) {
  // Keyed by notification id, which is the timer's id: scheduling again replaces the old time, and
  // cancelling removes it. The map therefore holds what the phone would still show, not a history
  // of calls.
  const scheduled = new Map<string, number>();
  vi.spyOn(notifications, 'schedule').mockImplementation(
    async ({ id }, time) => void scheduled.set(id, time),
  );
  vi.spyOn(notifications, 'cancel').mockImplementation(async (id) => void scheduled.delete(id));
  const recipe = { recipe_id: ids.recipeId, steps } as unknown as Recipe;
  const connected = { deviceId: 'pot', deviceType: MODEL, group: 1 as const, sessionId: '123456789' };
  const session = buildGuidedSession({
    ...ids,
    recipe,
    progress: steps.map(() => false),
    connectedDevices: { pot: { ...connected, isLinkedToGuidedCooking: true } },
  });
  const app = startTestStore({
    families: [globalTimerSaga, stepTimerSaga, ovenTimerSaga],
    state: {
      GuidedCooking: {
        activeRecipes: { stew: { ...ids, deviceTypes: [MODEL] } },
        guidedSessions: { guided: session },
      },
      Device: { uniqueDevices: { pot: { device_id: 'pot', ...device } } },
      Process: { uniqueProcesses: { guided: process } },
    },
  });
  const getTimers = (): GuidedTimer[] => Object.values(app.getState().GlobalTimer.timers.guided ?? {});
  // Advancing by 0 ms lets pending promises and due timers run without moving the clock, so the
  // expected times stay exact.
  const flushTimers = () => vi.advanceTimersByTimeAsync(0);
  /** When each scheduled notification is due, in ms from the start of the test. */
  const getReminders = () => [...scheduled.values()].map((time) => time - NOW);
  return { ...app, getTimers, getReminders, flushTimers };
}

const action = (command: string, properties: CommandProperties) => ({ command, properties });
const optional: Step = { actions: [action('execute_timer', { timer_nr: 60, inTextTimerIndex: 0 })] };

// Follows one 60 s timer through start, a rejected request, pause and resume, and checks after
// each that the notification matches.
test('pausing and resuming an optional timer reschedules its notification', async () => {
  const app = cook([optional]);
  app.dispatch(guidedCookingActions.executeOptionalTimer(ids));
  await app.flushTimers();
  expect(app.getTimers()).toMatchObject([{ stepNumber: 1, duration: 60_000, endTimestamp: NOW + 60_000 }]);
  expect(app.getReminders()).toEqual([60_000]);

  await vi.advanceTimersByTimeAsync(50_000);
  const toggle = (forceResume?: boolean) =>
    app.dispatch(guidedCookingActions.toggleOptionalTimer({ ...ids, index: 0, forceResume }));
  // The timer is running, so a request that insists on resuming is refused. The error ends up in
  // the state, and the notification stays where it was.
  toggle(true);
  await app.flushTimers();
  expect(app.getState().GuidedCooking.toggleOptionalTimer?.error).toBeTruthy();
  expect(app.getReminders()).toEqual([60_000]);

  toggle();
  await app.flushTimers();
  expect(app.getTimers()).toMatchObject([{ pause: true, frozenRemainingTime: 10_000 }]);
  expect(app.getReminders()).toEqual([]);

  // The old end at 60 s passes during this pause, which must not end the timer.
  await vi.advanceTimersByTimeAsync(100_000);
  toggle(true);
  await app.flushTimers();
  // It resumes at 50 + 100 = 150 s with 10 s left, minus the second by which a resumed timer ends
  // early: 159 s.
  expect(app.getTimers()[0]?.endTimestamp).toBe(NOW + 159_000);
  expect(app.getReminders()).toEqual([159_000]);
});

test('no notification for the end of a pressure cook’s time: the cooker is still under pressure', async () => {
  const app = cook([{ actions: [action('mc_pres_cook', { cooking_method: 0, cooking_time: 600 })] }]);
  const { BUILD_PRESSURE, COOKING } = OPERATING_STATE;
  const step = { guidedId: 'guided', index: 0, inTextTimerIndex: 0, smart: true };
  // The timer starts paused while pressure builds up, so it has no end to announce yet.
  app.dispatch(guidedCookingActions.executeTimer({ ...step, multiStep: BUILD_PRESSURE, startPaused: true }));
  await app.flushTimers();
  const [timer] = app.getTimers();
  const run = { pause: false, multiStep: COOKING, endTimestamp: NOW + 600_000 };
  // Stands for the cooker's report that cooking has begun. The timer now runs and has an end, so
  // only the kind of cooking can explain why there is still no reminder.
  app.dispatch(globalTimerActions.updateTimer({ guidedId: 'guided', timerId: timer?.timerId ?? '', ...run }));
  await app.flushTimers();
  expect(app.getTimers()).toMatchObject([run]);
  expect(app.getReminders()).toEqual([]);
});

test('the notification for a disconnected cooker says so, until the cooker reconnects', async () => {
  const cooker = { is_wifi_connected: 1, device: { model_number: MODEL, device_name: 'Big Pot' } };
  const app = cook([{ actions: [action('mc_steam', { cooking_method: 2, cooking_time: 600 })] }], cooker);
  const report = async (is_wifi_connected: number) => {
    app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { is_wifi_connected } }));
    await app.flushTimers();
  };
  const step = { guidedId: 'guided', index: 0, inTextTimerIndex: 0, smart: true };
  app.dispatch(guidedCookingActions.executeTimer(step));
  await app.flushTimers();
  // Three reports, but only two changes: the second 0 repeats the first and must not schedule
  // anything again.
  for (const isOn of [0, 0, 1]) await report(isOn);
  // Reads the calls rather than the map, because the map would show only the last of them and no
  // titles. The clock stands still meanwhile, so all three are due at 600 000 ms and only the text
  // differs.
  const reminders = vi
    .mocked(notifications.schedule)
    .mock.calls.map(([{ title }, time]) => [title, time - NOW]);
  expect(reminders).toEqual([
    ['Timer Done!', 600_000],
    ['Check on Your Food', 600_000],
    ['Timer Done!', 600_000],
  ]);

  // The cooker disconnects again just as the phone learns that it is still heating up.
  const disconnection = report(0);
  const timerId = app.getTimers()[0]?.timerId ?? '';
  // Dispatched while the disconnection is still being handled, so the timer is paused while its
  // notification may be in the middle of being rescheduled. `registerTimerNotification` reads the
  // timer again after scheduling and cancels if it no longer has a time to announce; without that,
  // a reminder would be left behind.
  app.dispatch(globalTimerActions.updateTimer({ guidedId: 'guided', timerId, pause: true }));
  await disconnection;
  expect(app.getReminders()).toEqual([]);
});

// Each number is a change of the clock in seconds, applied in turn with five seconds in between.
test.each([
  ['back', [-600]],
  ['ahead', [600]],
  ['ahead for five seconds and then corrected', [3600, -3600]],
  ['back for five seconds and then corrected', [-3600, 3600]],
])('a timer and its notification stay on time when the phone’s clock is set %s', async (_, changes) => {
  const app = cook([optional]);
  app.dispatch(guidedCookingActions.executeOptionalTimer(ids));
  await vi.advanceTimersByTimeAsync(10_000);
  let remainingMs = 50_000;
  for (const seconds of changes) {
    readClock();
    // Moves the date without letting any time pass, as when a user changes the clock.
    vi.setSystemTime(Date.now() + seconds * 1000);
    // Read the clock once a second, as the page does.
    for (let second = 0; second < 5; second += 1) {
      const now = readClock();
      await app.flushTimers();
      // The end has to move along with the clock. Set back 600 s after the first 10 s, the clock
      // reads `NOW` - 590 000, so with 50 000 ms left both the end and the notification must be at
      // `NOW` - 540 000.
      expect((app.getTimers()[0]?.endTimestamp ?? 0) - now).toBe(remainingMs);
      expect(app.getReminders()).toEqual([now + remainingMs - NOW]);
      await vi.advanceTimersByTimeAsync(1000);
      // Even after two changes, ten rounds leave 40 000 ms, so the timer never runs out during the
      // test.
      remainingMs -= 1000;
    }
  }
});

test('a timer that has rung doesn’t ring again when the phone’s clock is changed', async () => {
  const app = cook([optional]);
  app.dispatch(guidedCookingActions.executeOptionalTimer(ids));
  await vi.advanceTimersByTimeAsync(100_000);
  // Forgets the calls so far but keeps the mocked behaviour, so that the last check counts only
  // what the change of the clock causes.
  vi.mocked(notifications.schedule).mockClear();
  // The timer ended at 60 s and the clock now reads 500 s before the start. Its end seems to lie
  // in the future again, which must not schedule a second notification.
  vi.setSystemTime(Date.now() - 600_000);
  readClock();
  await app.flushTimers();
  expect(notifications.schedule).not.toHaveBeenCalled();
});

// Each row has a title, the action's properties, additions to the request, and the expected
// duration in ms. The first two differ only in `timer_nr`: without it, 60 s is raised to the
// cooker's 1800 s, and with it the 60 s stand. Rows with only a cooking method have no time at
// all, so they rely on `findTimedAction` falling back to such an action.
test.each<[string, CommandProperties, object, number]>([
  ['at least the cooker’s shortest time', { cooking_method: 3, cooking_time: 60 }, {}, 1_800_000],
  ['exactly the time in the text', { cooking_method: 3, cooking_time: 60, timer_nr: 60 }, {}, 60_000],
  ['the only time in the text, without a number', { timer_nr: 60, inTextTimerIndex: undefined }, {}, 60_000],
  ['the only time in the text, with another number', { timer_nr: 60, inTextTimerIndex: 1 }, {}, 60_000],
  ['the food’s rest time', { timer: 300 }, {}, 300_000],
  ['the time for which the cooker keeps food warm', { cooking_method: 15 }, {}, 36_000_000],
  ['without end', { cooking_method: 1, cooking_time: 60 }, { isDurationInfinite: true }, NO_END],
  ['without end if the recipe names no time', { cooking_method: 1 }, { isDurationInfinite: true }, NO_END],
])('how long a step’s timer lasts: %s', async (_, properties, request, duration) => {
  // The properties come after the default index, so a row can override it, even with undefined.
  const app = cook([{ actions: [action('mc_slow', { inTextTimerIndex: 0, ...properties })] }]);
  const timer = { guidedId: 'guided', index: 0, inTextTimerIndex: 0, ...request };
  app.dispatch(guidedCookingActions.executeTimer(timer));
  await app.flushTimers();
  // `initial` is false only once `runTimer` has updated the timer, so this also shows that it was
  // started and not just created.
  expect(app.getTimers()).toMatchObject([{ duration, initial: false }]);
});

test('no notification for a timer that is paused with its cooker, or whose recipe has ended', async () => {
  // The stopped cooker makes `runTimer` start the timer paused, with its full 60 s frozen,
  // although the request doesn't ask for a pause.
  const app = cook([optional, optional], { state: { operating_state: OPERATING_STATE.STOP } });
  const run = (index: number) =>
    app.dispatch(guidedCookingActions.executeTimer({ guidedId: 'guided', index, inTextTimerIndex: 0 }));
  run(0);
  await app.flushTimers();
  expect(app.getTimers()).toMatchObject([{ pause: true, frozenRemainingTime: 60_000 }]);
  expect(app.getReminders()).toEqual([]);

  // The cooker resumes, and reports when it will be done.
  const [timer] = app.getTimers();
  const change = { guidedId: 'guided', timerId: timer?.timerId ?? '' };
  const endTimestamp = NOW + 90_000;
  // The end reported by the cooker replaces the one worked out from the duration, so the reminder
  // is due at 90 s and not at 60 s.
  app.dispatch(globalTimerActions.updateTimer({ ...change, pause: false, endTimestamp }));
  await app.flushTimers();
  expect(app.getReminders()).toEqual([90_000]);

  app.dispatch(globalTimerActions.deleteTimersByGuidedId({ guidedId: 'guided' }));
  await app.flushTimers();
  expect([app.getTimers(), app.getReminders()]).toEqual([[], []]);

  // A change that was still pending doesn't bring the timer back.
  app.dispatch(globalTimerActions.finishTimer(change));
  expect(app.getTimers()).toEqual([]);
});

/**
 * Builds an oven step whose timer lasts 300 s. Unless `auto_start` is set, it waits for a press.
 */
const ovenTimer = (command: string, timer_id: string, auto_start = false): Step => ({
  steps_actions: [
    {
      value: action(command, {
        timer_id,
        duration: 300,
        adjustable_time: 30,
        timer_properties: { auto_start },
      }),
    },
  ],
});
const cooking = { appliance_session: { state: ApplianceSessionState.COOKING } };

/**
 * Acts like the button that completes a step: it asks `checkTimer` whether the step may be
 * completed and, only then, finishes its timer. The answer is carried out of the saga through a
 * variable, so it can be read only after the flush.
 */
async function press(app: ReturnType<typeof cook>) {
  let answer: unknown;
  const family = function* () {
    const check = yield* checkTimer({ recipeId: 'stew' });
    if (check.shouldMarkComplete) yield* finishStepTimer({ recipeId: 'stew' });
    answer = check;
  };
  app.run(family);
  await app.flushTimers();
  return answer;
}

// The first press only starts the timer. No time passes in this test, so after adding 30 s to the
// 300 s, the pause freezes exactly 330 000 ms.
test('one press starts an oven step’s timer; the next press, or the timer’s end, completes the step', async () => {
  const app = cook([ovenTimer('start_timer', 'cool')], cooking);
  expect(await press(app)).toEqual({ shouldMarkComplete: false });
  expect(app.getReminders()).toEqual([300_000]);

  app.dispatch(guidedCookingActions.updateTimer({ recipeId: 'stew', updateSeconds: 30 }));
  await app.flushTimers();
  expect(app.getReminders()).toEqual([330_000]);
  app.dispatch(guidedCookingActions.toggleTimer({ recipeId: 'stew' }));
  await app.flushTimers();
  expect(app.getTimers()).toMatchObject([{ pause: true, frozenRemainingTime: 330_000 }]);

  expect(await press(app)).toEqual({ shouldMarkComplete: true });
  expect(app.getTimers()).toMatchObject([{ timerId: 'cool', timerFinished: true }]);
  // Pressing again once the timer is finished gives the same answer and neither restarts the timer
  // nor adds another.
  expect(await press(app)).toEqual({ shouldMarkComplete: true });
  expect(app.getTimers()).toMatchObject([{ timerId: 'cool', timerFinished: true }]);
});

test('an oven step’s timer that ends by itself keeps its notification until the recipe ends', async () => {
  const app = cook([ovenTimer('start_timer', 'cool')], cooking);
  await press(app);
  await vi.advanceTimersByTimeAsync(300_000);
  // The reminder is due at exactly this moment. `rescheduleReminder` counts that as having run out
  // and leaves the notification, which the phone may not have shown yet. Only deleting the timer
  // removes it.
  app.dispatch(globalTimerActions.finishTimer({ guidedId: 'guided', timerId: 'cool' }));
  await app.flushTimers();
  expect(app.getReminders()).toEqual([300_000]);
  app.dispatch(globalTimerActions.deleteTimersByGuidedId({ guidedId: 'guided' }));
  await app.flushTimers();
  expect(app.getReminders()).toEqual([]);
});

test('a timer that has rung doesn’t restart with the pan’s heat, and disappears with its step', async () => {
  const app = cook([optional]);
  app.dispatch(guidedCookingActions.executeOptionalTimer(ids));
  await vi.advanceTimersByTimeAsync(70_000);
  vi.mocked(notifications.schedule).mockClear();
  // The timer ended 10 s ago, so neither the pause nor the resume is accepted, and the old
  // reminder stays untouched.
  for (const forceResume of [false, true]) {
    app.dispatch(guidedCookingActions.toggleOptionalTimer({ ...ids, index: 0, forceResume }));
    await app.flushTimers();
  }
  expect(notifications.schedule).not.toHaveBeenCalled();
  expect(app.getReminders()).toEqual([60_000]);

  // Finishing the step cancels the notification even though its time has passed, unlike the
  // refused requests before.
  app.dispatch(guidedCookingActions.finishTimer({ ...ids, index: 0, inTextTimerIndex: 0 }));
  await app.flushTimers();
  expect(app.getReminders()).toEqual([]);
  // If this were accepted, `toggleOptionalTimer` would set `timerFinished` back to false and
  // revive the timer.
  app.dispatch(guidedCookingActions.toggleOptionalTimer({ ...ids, index: 0, forceResume: false }));
  await app.flushTimers();
  expect(app.getTimers()).toMatchObject([{ timerFinished: true }]);
});

test('the next step’s timer starts when this step ends, without a notification if the oven counts it', async () => {
  // The first step has no timer, so one press completes it, and `auto_start` lets the second
  // step's timer begin without another press.
  const app = cook([{}, ovenTimer('start_cooking_timer', 'bake', true)], cooking);
  expect(await press(app)).toEqual({ shouldMarkComplete: true });
  expect(app.getTimers()).toMatchObject([{ timerId: 'bake', stepNumber: 2, smart: true, initial: false }]);
  expect(app.getReminders()).toEqual([]);
});

test('a step’s time doesn’t run while the oven waits for the user, for example to turn the tray', async () => {
  // The oven is cooking but reports that its session isn't running, so the timer has to start
  // paused with its full 300 s.
  const waiting = { state_notification: { is_running: 0 as const, remaining_time: 0 } };
  const app = cook([{}, ovenTimer('start_cooking_timer', 'bake', true)], cooking, {
    applianceSession: cooking.appliance_session,
    cookingSessions: [waiting],
  });
  await press(app);
  expect(app.getTimers()).toMatchObject([{ timerId: 'bake', pause: true, frozenRemainingTime: 300_000 }]);
});
