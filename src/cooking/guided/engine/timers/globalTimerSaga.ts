import { nanoid, type UnknownAction } from '@reduxjs/toolkit';
import { fork, put, select, takeEvery } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { clockChanged } from '@/state/access/clock';
import { authActionCreators } from '@/state/auth/actions';
import { globalTimerActions as actions, globalTimerRequests as requests } from '@/state/globalTimer/actions';
import { getReminderTime } from '@/state/globalTimer/reminderTime';
import { allTimersSelector } from '@/state/globalTimer/selectors';
import { served, serveEvery } from '../serve';
import { offlineReminderSaga } from './offlineReminders';
import { rescheduleReminder } from './timerReminder';

/** Changes timers and updates their notifications. Use it for every change, so that no notification is left over. */
function* change(action: UnknownAction) {
  const before = yield* select(allTimersSelector);
  yield* put(action);
  const after = yield* select(allTimersSelector);
  for (const guidedId of new Set([...Object.keys(before), ...Object.keys(after)])) {
    const [old, now] = [before[guidedId] ?? {}, after[guidedId] ?? {}];
    if (old === now) continue;
    for (const timerId of new Set([...Object.keys(old), ...Object.keys(now)])) {
      if (old[timerId] !== now[timerId]) {
        // Don't wait until the phone has scheduled the notification.
        yield* fork(rescheduleReminder, guidedId, timerId, old[timerId], now[timerId]);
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

/** Time in ms within which the app notices a change of the phone's clock. */
const JUST_NOW_MS = 2000;

/**
 * Reschedules all notifications after the phone's clock was changed. Timers that have already rung don't ring again.
 */
function* moveReminders() {
  const now = Date.now();
  for (const [guidedId, timers] of Object.entries(yield* select(allTimersSelector))) {
    for (const timer of Object.values(timers)) {
      const isOver = (getReminderTime(timer) ?? 0) < now - JUST_NOW_MS;
      if (!isOver) yield* fork(rescheduleReminder, guidedId, timer.timerId, undefined, timer);
    }
  }
}

/** Manages the timers of guided recipes. */
export function* globalTimerSaga() {
  // Also reschedule the notifications after a sign-in: the user's timers are still stored, but their notifications are
  // gone.
  yield* takeEvery([clockChanged, authActionCreators.signInSuccess], moveReminders);
  yield* fork(offlineReminderSaga);
  yield* serveEvery(createTimer);
  yield* serveEvery(updateTimer);
  yield* takeEvery(actions.finishTimer, ({ payload }) =>
    change(actions.updateTimerSet({ ...payload, timerFinished: true })),
  );
  yield* serveEvery(deleteTimersByGuidedId);
  yield* serveEvery(deleteTimerById);
  yield* serveEvery(deleteAllTimers);
}
