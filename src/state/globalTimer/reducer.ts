/*
 * Keeps the timers of guided recipes in a two-level map, by `guidedId` and then by timer id, next
 * to the status of the requests that change them. The `...Set` actions and clock changes edit the
 * map, while the loop at the end records only request progress.
 */
import { createReducer } from '@reduxjs/toolkit';
import { clockChanged } from '@/state/access/clock';
import { addRequestCases } from '@/state/access/promiseState';
import { globalTimerActions as actions, globalTimerRequests } from './actions';
import { type GlobalTimerState, NO_END, NOT_RUN_YET_TIMESTAMP } from './types';

const initialState: GlobalTimerState = { timers: {} };

export const globalTimerReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.createTimerSet, ({ timers }, { payload }) => {
      const { guidedId, timerId, multiStep } = payload;
      const ofSession = timers[guidedId] ?? {};
      timers[guidedId] = ofSession;
      // Replaces any timer with the same id. A `multiStep` of 0 also creates it paused, as only
      // undefined counts as absent.
      ofSession[timerId] = {
        ...payload,
        endTimestamp: NOT_RUN_YET_TIMESTAMP,
        maxExtraTime: 0,
        pause: multiStep !== undefined,
        timerFinished: false,
        initial: true,
      };
    })
    // Ignore late updates of deleted timers, which would create incomplete timers.
    .addCase(actions.updateTimerSet, ({ timers }, { payload }) => {
      const timer = timers[payload.guidedId]?.[payload.timerId];
      // Fields that the payload lacks keep their values.
      if (timer) Object.assign(timer, payload);
    })
    .addCase(actions.deleteTimersByGuidedIdSet, ({ timers }, { payload: { guidedId } }) => {
      delete timers[guidedId];
    })
    .addCase(actions.deleteTimerByIdSet, ({ timers }, { payload: { guidedId, timerId } }) => {
      delete timers[guidedId]?.[timerId];
    })
    .addCase(actions.deleteAllTimersSet, () => initialState)
    .addCase(clockChanged, ({ timers }, { payload: changeMs }) => {
      for (const timer of Object.values(timers).flatMap((ofSession) => Object.values(ofSession))) {
        const { initial, startTimestamp = 0, endTimestamp = NO_END } = timer;
        // Both placeholder ends must stay exact: shifted by -1000, `NO_END` would pass for a real
        // end, and `getReminderTime` would return it.
        if (initial || endTimestamp >= NO_END) continue;
        timer.startTimestamp = startTimestamp + changeMs;
        timer.endTimestamp = endTimestamp + changeMs;
      }
    });

  for (const [name, { request, success, failed }] of Object.entries(globalTimerRequests)) {
    // `createTimer` gives `createTimerState`. The cast hides a missing field from the type
    // checker.
    const key = `${name}State` as keyof GlobalTimerState;
    addRequestCases(builder, key, { loading: request, success, failed });
  }
});
