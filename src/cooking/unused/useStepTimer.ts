import { type TimerView, useTimerActions } from '@/cooking/documents/session/stepTimers';
import { useAppSelector } from '@/state/access/hooks';
import {
  selectCurrentStepTimer,
  selectStepTimer,
  selectViewedStepTimer,
} from '@/state/guidedCookingV2/selectors';

// The recipe's page shows the timer that runs: `useActiveTimer`.

export const useCurrentStepTimer = (): TimerView => useTimerActions(useAppSelector(selectCurrentStepTimer));

/** Of the step on screen. */
export const useViewedStepTimer = (): TimerView => useTimerActions(useAppSelector(selectViewedStepTimer));

export const useStepTimerByNumber = (stepNumber: number): TimerView =>
  useTimerActions(useAppSelector(selectStepTimer(stepNumber)));
