import { createReducer } from '@reduxjs/toolkit';
import { globalTimerActions as actions } from './actions';
import type { GlobalTimerState } from './types';

const initialState: GlobalTimerState = { timers: {} };

export const globalTimerReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.updateTimer, ({ timers }, { payload: { guidedId, ...changes } }) => {
      const timer = timers[guidedId]?.[changes.timerId];
      if (timer) Object.assign(timer, changes);
    })
    .addCase(actions.finishTimer, ({ timers }, { payload: { guidedId, timerId } }) => {
      const timer = timers[guidedId]?.[timerId];
      if (timer) timer.timerFinished = true;
    });
});
