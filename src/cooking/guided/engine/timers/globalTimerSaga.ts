import { nanoid, type UnknownAction } from '@reduxjs/toolkit';
import { fork, put, select, takeEvery } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { clockSet } from '@/state/access/clock';
import { authActionCreators } from '@/state/auth/actions';
import { globalTimerActions as actions, globalTimerRequests as requests } from '@/state/globalTimer/actions';
import { getReminderTime } from '@/state/globalTimer/reminderTime';
import { allTimersSelector } from '@/state/globalTimer/selectors';
import { served, serveEvery } from '../serve';
import { followLostTimers } from './lostReminders';
import { moveReminder } from './timerReminder';

/** Every change of a timer goes this way, so that none leaves its reminder behind. */
function* change(action: UnknownAction) {
  const before = yield* select(allTimersSelector);
  yield* put(action);
  const after = yield* select(allTimersSelector);
  for (const guidedId of new Set([...Object.keys(before), ...Object.keys(after)])) {
    const [old, now] = [before[guidedId] ?? {}, after[guidedId] ?? {}];
    if (old === now) continue;
    for (const timerId of new Set([...Object.keys(old), ...Object.keys(now)])) {
      if (old[timerId] !== now[timerId]) {
        // Nobody waits for the phone's diary.
        yield* fork(moveReminder, guidedId, timerId, old[timerId], now[timerId]);
      }
    }
  }
}

export const createTimer = served(requests.createTimer, (payload) =>
  change(actions.createTimerSet({ timerId: nanoid(), startTimestamp: Date.now(), ...payload })),
);

export const updateTimer = served(requests.updateTimer, (payload) => change(actions.updateTimerSet(payload)));

export const deleteTimersByGuidedId = served(requests.deleteTimersByGuidedId, function* (payload) {
  if (!payload.guidedId) throw Errors.RequestFailed();
  yield* change(actions.deleteTimersByGuidedIdSet(payload));
});

export const deleteTimerById = served(requests.deleteTimerById, function* (payload) {
  if (!payload.guidedId || !payload.timerId) throw Errors.RequestFailed();
  yield* change(actions.deleteTimerByIdSet(payload));
});

const deleteAllTimers = served(requests.deleteAllTimers, () => change(actions.deleteAllTimersSet()));

/** Longer than it takes to notice that the clock was set. */
const JUST_NOW_MS = 2000;

/** The phone's diary goes by its clock, which somebody has set. What has rung doesn't ring again. */
function* moveReminders() {
  const now = Date.now();
  for (const [guidedId, timers] of Object.entries(yield* select(allTimersSelector))) {
    for (const timer of Object.values(timers)) {
      const isOver = (getReminderTime(timer) ?? 0) < now - JUST_NOW_MS;
      if (!isOver) yield* fork(moveReminder, guidedId, timer.timerId, undefined, timer);
    }
  }
}

/** The timers of the steps of guided recipes. */
export function* globalTimerSaga() {
  // A person who comes back has left their recipes' timers here, but no reminders.
  yield* takeEvery([clockSet, authActionCreators.signInSuccess], moveReminders);
  yield* fork(followLostTimers);
  yield* serveEvery(createTimer);
  yield* serveEvery(updateTimer);
  yield* takeEvery(actions.finishTimer, ({ payload }) =>
    change(actions.updateTimerSet({ ...payload, timerFinished: true })),
  );
  yield* serveEvery(deleteTimersByGuidedId);
  yield* serveEvery(deleteTimerById);
  yield* serveEvery(deleteAllTimers);
}
