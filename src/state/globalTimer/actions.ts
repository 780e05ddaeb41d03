import { createAction } from '@reduxjs/toolkit';
import { createRequestActionFamily as family } from '@/state/access/requestActionFamily';
import type { GuidedTimer } from './types';

interface ForTimer {
  guidedId: string;
  timerId: string;
}
interface ForSession {
  guidedId: string;
}
/** A timer without an id gets a new one. */
export type NewTimer = ForSession & Partial<GuidedTimer>;
/** Fields to change. A field that is set to undefined is cleared. */
type TimerChange = ForTimer & Partial<GuidedTimer>;

export const globalTimerRequests = {
  createTimer: family<NewTimer>('GLOBAL_TIMER_CREATE_TIMER'),
  updateTimer: family<TimerChange>('GLOBAL_TIMER_UPDATE_TIMER'),
  deleteTimersByGuidedId: family<ForSession>('GLOBAL_TIMER_DELETE_TIMERS_BY_GUIDED_ID'),
  deleteTimerById: family<ForTimer>('GLOBAL_TIMER_DELETE_TIMER_BY_ID'),
  deleteAllTimers: family('GLOBAL_TIMER_DELETE_ALL_TIMERS'),
};
const { createTimer, updateTimer, deleteTimersByGuidedId, deleteTimerById, deleteAllTimers } =
  globalTimerRequests;

export const globalTimerActions = {
  createTimer: createTimer.request,
  createTimerSuccess: createTimer.success,
  createTimerFailed: createTimer.failed,
  createTimerSet: createAction<ForTimer & Partial<GuidedTimer>>('GLOBAL_TIMER_CREATE_TIMER_SET'),
  updateTimer: updateTimer.request,
  updateTimerSuccess: updateTimer.success,
  updateTimerFailed: updateTimer.failed,
  updateTimerSet: createAction<TimerChange>('GLOBAL_TIMER_UPDATE_TIMER_SET'),
  finishTimer: createAction<ForTimer>('GLOBAL_TIMER_FINISH_TIMER'),
  deleteTimersByGuidedId: deleteTimersByGuidedId.request,
  deleteTimersByGuidedIdSuccess: deleteTimersByGuidedId.success,
  deleteTimersByGuidedIdFailed: deleteTimersByGuidedId.failed,
  deleteTimersByGuidedIdSet: createAction<ForSession>('GLOBAL_TIMER_DELETE_TIMERS_BY_GUIDED_ID_SET'),
  deleteTimerById: deleteTimerById.request,
  deleteTimerByIdSuccess: deleteTimerById.success,
  deleteTimerByIdFailed: deleteTimerById.failed,
  deleteTimerByIdSet: createAction<ForTimer>('GLOBAL_TIMER_DELETE_TIMER_BY_ID_SET'),
  deleteAllTimers: deleteAllTimers.request,
  deleteAllTimersSuccess: deleteAllTimers.success,
  deleteAllTimersFailed: deleteAllTimers.failed,
  deleteAllTimersSet: createAction('GLOBAL_TIMER_DELETE_ALL_TIMERS_SET'),
};
