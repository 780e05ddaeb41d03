import { createAction } from '@reduxjs/toolkit';
import type { GuidedTimer } from './types';

interface ForTimer {
  guidedId: string;
  timerId: string;
}

export const globalTimerActions = {
  /** Lays the fields over the timer's; one given as absent clears. */
  updateTimer: createAction<ForTimer & Partial<GuidedTimer>>('GLOBAL_TIMER_UPDATE_TIMER'),
  finishTimer: createAction<ForTimer>('GLOBAL_TIMER_FINISH_TIMER'),
};
