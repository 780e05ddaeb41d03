import { type TimerView, useTimerActions } from '@/cooking/documents/session/stepTimers';
import { useAppSelector } from '@/state/access/hooks';
import {
  selectCurrentStepTimer,
  selectStepTimer,
  selectViewedStepTimer,
} from '@/state/guidedCookingV2/selectors';

// Returns the timer of the current step. The recipe's page uses `useActiveTimer` instead, which returns the running
// timer.

export const useCurrentStepTimer = (): TimerView => useTimerActions(useAppSelector(selectCurrentStepTimer));

/** Returns the timer of the step on screen. */
export const useViewedStepTimer = (): TimerView => useTimerActions(useAppSelector(selectViewedStepTimer));

export const useStepTimerByNumber = (stepNumber: number): TimerView =>
  useTimerActions(useAppSelector(selectStepTimer(stepNumber)));
