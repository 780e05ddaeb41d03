import { nanoid, type UnknownAction } from '@reduxjs/toolkit';
import { fork, put, select, takeEvery } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import {
  globalTimerActions as actions,
  type NewTimer,
  globalTimerRequests as requests,
} from '@/state/globalTimer/actions';
import { allTimersSelector } from '@/state/globalTimer/selectors';
import { NO_END } from '@/state/globalTimer/types';
import { serveEvery } from '../serve';
import { followLostTimers } from './lostReminders';
import { awaitSetBack } from './setBack';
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

function* createTimer(payload: NewTimer) {
  yield* change(actions.createTimerSet({ timerId: nanoid(), startTimestamp: Date.now(), ...payload }));
}

/** The food takes as long as before when somebody corrects the phone's clock. */
function* keepTime() {
  while (true) {
    const setBack = yield* awaitSetBack();
    const timers = Object.entries(yield* select(allTimersSelector)).flatMap(([guidedId, ofSession]) =>
      Object.values(ofSession).map((timer) => ({ ...timer, guidedId })),
    );
    for (const { guidedId, timerId, initial, startTimestamp = 0, endTimestamp = NO_END } of timers) {
      if (initial || endTimestamp >= NO_END) continue;
      const times = { startTimestamp: startTimestamp - setBack, endTimestamp: endTimestamp - setBack };
      yield* change(actions.updateTimerSet({ guidedId, timerId, ...times }));
    }
  }
}

/** The timers of the steps of guided recipes. */
export function* globalTimerSaga() {
  yield* fork(keepTime);
  yield* fork(followLostTimers);
  yield* serveEvery(requests.createTimer, createTimer);
  yield* serveEvery(requests.updateTimer, (payload) => change(actions.updateTimerSet(payload)));
  yield* takeEvery(actions.finishTimer, ({ payload }) =>
    change(actions.updateTimerSet({ ...payload, timerFinished: true })),
  );
  yield* serveEvery(requests.deleteTimersByGuidedId, function* (payload) {
    if (!payload.guidedId) throw Errors.RequestFailed();
    yield* change(actions.deleteTimersByGuidedIdSet(payload));
  });
  yield* serveEvery(requests.deleteTimerById, function* (payload) {
    if (!payload.guidedId || !payload.timerId) throw Errors.RequestFailed();
    yield* change(actions.deleteTimerByIdSet(payload));
  });
  yield* serveEvery(requests.deleteAllTimers, () => change(actions.deleteAllTimersSet()));
}
