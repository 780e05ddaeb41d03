import type { Action } from '@reduxjs/toolkit';
import { buffers } from 'redux-saga';
import { call, delay, fork, put, type SagaGenerator, select, takeEvery, takeLeading } from 'typed-redux-saga';
import { scheduleTimerReminder } from '@/cooking/guided/engine/timers/timerReminder';
import { notifications } from '@/platform/notifications';
import { clockChanged, readClock } from '@/state/access/clock';
import { takeInTurn } from '@/state/access/takeInTurn';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { selectSession, selectTimers } from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as actions } from '@/state/guidedCookingV2/slice';
import { getRemainingSeconds, getTimerEnd } from '@/state/guidedCookingV2/steps';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { isDocumentAction } from './session';

const TICK_MS = 1000;

/**
 * Updates the recipe's timers every second until none is running. The remaining time depends on the clock, since the
 * phone may have slept.
 */
function* countDown(): SagaGenerator<void> {
  while (true) {
    yield* delay(TICK_MS);
    const now = readClock();
    const running = Object.values(yield* select(selectTimers)).filter(({ status }) => status === 'running');
    if (running.length === 0) return;
    for (const timer of running) {
      const { id: timerId } = timer;
      const remainingSeconds = getRemainingSeconds(timer, now);
      yield* put(
        remainingSeconds > 0
          ? actions.updateTimerRemaining({ timerId, remainingSeconds })
          : actions.timerFinished({ timerId }),
      );
    }
  }
}

const toReminderId = (guidedId: string, timerId: string) => `${guidedId} ${timerId}`;

interface End {
  /** Timestamp of the timer's end, in ms. */
  time: number;
  durationSeconds: number;
}

/** Returns the ends of the recipe's running and finished timers, keyed by the ids of their notifications. */
function* readEnds() {
  const { id = '', timers = {} } = (yield* select(selectSession)) ?? {};
  return new Map(
    Object.values(timers).flatMap((timer) => {
      const time = getTimerEnd(timer);
      const { durationSeconds } = timer;
      return time === undefined ? [] : [[toReminderId(id, timer.id), { time, durationSeconds }] as const];
    }),
  );
}

/**
 * Whether a timer belongs to an unfinished recipe that another recipe has replaced on screen. Its notification is still
 * needed.
 */
function isOfBackgroundRecipe(state: RootState, reminderId: string): boolean {
  const [guidedId = ''] = reminderId.split(' ');
  const shown = selectSession(state);
  const process = uniqueProcessSelector(state, { processId: guidedId });
  return !!shown && shown.id !== guidedId && isDocumentCook(process) && !!process.guidedId;
}

const isChange = (action: Action) => isDocumentAction(action) || clockChanged.match(action);

/** Time in ms within which the app notices a change of the phone's clock. */
const JUST_NOW_MS = 2 * TICK_MS;

/** Schedules a notification for the end of each timer, so that the user is notified even if the app is closed. */
function* scheduleReminders() {
  let known = new Map<string, End>();
  const updateReminders = withErrorLogging('GuidedCookingV2: Error keeping reminders', function* () {
    const before = known;
    known = yield* readEnds();
    for (const id of before.keys()) {
      if (!known.has(id) && !(yield* select(isOfBackgroundRecipe, id))) yield* call(notifications.cancel, id);
    }
    for (const [timerId, { time, durationSeconds }] of known) {
      const left = time - Date.now();
      const old = before.get(timerId);
      if (old?.time === time) continue;
      const [guidedId = ''] = timerId.split(' ');
      // Whether the clock was changed just as the timer ended. The notification is then sent at once, since the
      // scheduled one would come at the wrong time.
      const isMissed = old?.durationSeconds === durationSeconds && left > -JUST_NOW_MS;
      if (left > 0 || isMissed)
        yield* scheduleTimerReminder({ guidedId, timerId, duration: Math.max(0, left) });
      // Cancel the notification if the user has shortened the timer so that it has already ended.
      else if (old) yield* call(notifications.cancel, timerId);
    }
  });
  // Handle changes one after another. Otherwise a notification could be scheduled after it was cancelled.
  yield* takeInTurn(isChange, updateReminders, buffers.sliding(1));
}

/**
 * After a change of the phone's clock, reschedules the notifications of recipes that aren't open. Their timers are only
 * in their records.
 */
const moveReminders = withErrorLogging('GuidedCookingV2: Error moving reminders', function* () {
  const waiting = yield* call(notifications.getScheduledIds);
  const shownId = (yield* select(selectSession))?.id;
  for (const [guidedId, process] of Object.entries(yield* select(uniqueProcessesSelector))) {
    if (guidedId === shownId || !isDocumentCook(process) || !process.guidedId) continue;
    for (const timer of process.timers ?? []) {
      const timerId = toReminderId(guidedId, timer.id);
      const left = (getTimerEnd(timer) ?? 0) - Date.now();
      // Send overdue notifications at once, but don't repeat those that were already sent.
      const isToRing = left > 0 || waiting.includes(timerId);
      if (isToRing) yield* scheduleTimerReminder({ guidedId, timerId, duration: Math.max(0, left) });
    }
  }
});

/** Cancels the notifications of a recipe that the user ends without opening it. */
const withdrawReminders = withErrorLogging(
  'GuidedCookingV2: Error withdrawing reminders',
  function* ({ payload: { sessionId } }: ReturnType<typeof actions.endRecipe>) {
    for (const id of yield* call(notifications.getScheduledIds)) {
      if (id.startsWith(toReminderId(sessionId, ''))) yield* call(notifications.cancel, id);
    }
  },
);

export function* timerSaga() {
  const { startTimer, restartTimer, resumeTimer, restoreTimers } = actions;
  yield* fork(scheduleReminders);
  yield* takeEvery(clockChanged, moveReminders);
  yield* takeEvery(actions.endRecipe, withdrawReminders);
  yield* takeLeading([startTimer, restartTimer, resumeTimer, restoreTimers], countDown);
}
