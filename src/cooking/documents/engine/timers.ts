import type { Action } from '@reduxjs/toolkit';
import { buffers } from 'redux-saga';
import { call, delay, fork, put, type SagaGenerator, select, takeEvery, takeLeading } from 'typed-redux-saga';
import { remindOfTimer } from '@/cooking/guided/engine/timers/timerReminder';
import { notifications } from '@/platform/notifications';
import { clockSet, readClock } from '@/state/access/clock';
import { guarded } from '@/state/access/guarded';
import { takeInTurn } from '@/state/access/takeInTurn';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import { selectSession, selectTimers } from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as actions } from '@/state/guidedCookingV2/slice';
import { getEnd, getRemainingSeconds } from '@/state/guidedCookingV2/steps';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { isOfPlayer } from './session';

const TICK_MS = 1000;

/** Counts for all timers of the recipe until none runs. The clock says how long they ran: a phone may have slept. */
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

/** Of a timer's reminder. */
const toReminderId = (guidedId: string, timerId: string) => `${guidedId} ${timerId}`;

interface End {
  /** In ms. */
  time: number;
  /** How long the whole timer takes. */
  durationSeconds: number;
}

/** When each timer of the recipe comes to its end, by its reminder's id. */
function* readEnds() {
  const { id = '', timers = {} } = (yield* select(selectSession)) ?? {};
  return new Map(
    Object.values(timers).flatMap((timer) => {
      const time = getEnd(timer);
      const { durationSeconds } = timer;
      return time === undefined ? [] : [[toReminderId(id, timer.id), { time, durationSeconds }] as const];
    }),
  );
}

/** Another recipe was begun while nobody had ended the timer's own: its food still waits. */
function isLeft(state: RootState, reminderId: string): boolean {
  const [guidedId = ''] = reminderId.split(' ');
  const shown = selectSession(state);
  const process = uniqueProcessSelector(state, { processId: guidedId });
  return !!shown && shown.id !== guidedId && isDocumentRecord(process) && !!process.guidedId;
}

const isChange = (action: Action) => isOfPlayer(action) || clockSet.match(action);

/** Longer than it takes to notice that the clock was set. */
const JUST_NOW_MS = 2 * TICK_MS;

/** The phone tells of each timer's end, also when the app is closed or shows something else by then. */
function* keepReminders() {
  let known = new Map<string, End>();
  const keep = guarded('GuidedCookingV2: Error keeping reminders', function* () {
    const before = known;
    known = yield* readEnds();
    for (const id of before.keys()) {
      if (!known.has(id) && !(yield* select(isLeft, id))) yield* call(notifications.cancel, id);
    }
    for (const [timerId, { time, durationSeconds }] of known) {
      const left = time - Date.now();
      const old = before.get(timerId);
      if (old?.time === time) continue;
      const [guidedId = ''] = timerId.split(' ');
      // The clock was set at that very moment: the phone would tell of it by the old time.
      const isMissed = old?.durationSeconds === durationSeconds && left > -JUST_NOW_MS;
      if (left > 0 || isMissed) yield* remindOfTimer({ guidedId, timerId, duration: Math.max(0, left) });
      // Somebody has taken the rest of its time away.
      else if (old) yield* call(notifications.cancel, timerId);
    }
  });
  // A reminder that is taken back at once must not come later than that.
  yield* takeInTurn(isChange, keep, buffers.sliding(1));
}

/** The phone's diary goes by its clock, which somebody has set. Of recipes that no page shows, only their records know the timers. */
const moveReminders = guarded('GuidedCookingV2: Error moving reminders', function* () {
  const waiting = yield* call(notifications.getScheduledIds);
  const shownId = (yield* select(selectSession))?.id;
  for (const [guidedId, process] of Object.entries(yield* select(uniqueProcessesSelector))) {
    if (guidedId === shownId || !isDocumentRecord(process) || !process.guidedId) continue;
    for (const timer of process.timers ?? []) {
      const timerId = toReminderId(guidedId, timer.id);
      const left = (getEnd(timer) ?? 0) - Date.now();
      // What has rung doesn't ring again, and what should have rung comes at once.
      const isToRing = left > 0 || waiting.includes(timerId);
      if (isToRing) yield* remindOfTimer({ guidedId, timerId, duration: Math.max(0, left) });
    }
  }
});

/** Nobody waits any more for the timers of a recipe that somebody ends without opening it. */
const withdrawReminders = guarded(
  'GuidedCookingV2: Error withdrawing reminders',
  function* ({ payload: { sessionId } }: ReturnType<typeof actions.endRecipe>) {
    for (const id of yield* call(notifications.getScheduledIds)) {
      if (id.startsWith(toReminderId(sessionId, ''))) yield* call(notifications.cancel, id);
    }
  },
);

export function* timerSaga() {
  const { startTimer, restartTimer, resumeTimer, restoreTimers } = actions;
  yield* fork(keepReminders);
  yield* takeEvery(clockSet, moveReminders);
  yield* takeEvery(actions.endRecipe, withdrawReminders);
  yield* takeLeading([startTimer, restartTimer, resumeTimer, restoreTimers], countDown);
}
