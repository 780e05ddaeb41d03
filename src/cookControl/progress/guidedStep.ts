import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { secondsToTime } from '@/base/time/durations';
import { useAppSelector } from '@/state/access/hooks';
import { displayActiveTimerSelector } from '@/state/globalTimer/selectors';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { isTimerCurrentSelector } from '@/state/guidedCooking/recipeConnection';
import type { CookProcess } from '@/state/process/types';

/**
 * Stages of a pressure cooker for which no timer is shown. How long it takes to build or release pressure depends on
 * the food.
 */
const withoutTime: readonly (number | undefined)[] = [
  OPERATING_STATE.BUILD_PRESSURE,
  OPERATING_STATE.RELEASE_PRESSURE,
];

/** Returns the text of a step's timer at the time `now` (in ms). */
export function getStepTimerText(timer: GuidedTimer | undefined, now: number): string | undefined {
  if (!timer || withoutTime.includes(timer.multiStep)) return undefined;
  const { pause, frozenRemainingTime = 0, endTimestamp = 0 } = timer;
  return secondsToTime(Math.floor((pause ? frozenRemainingTime : endTimestamp - now) / 1000));
}

interface Props {
  process: CookProcess;
  timestamp: number | undefined;
}

export function useGuidedStepTexts({ process, timestamp }: Props) {
  const { recipeId, stepNumber = 0 } = process;
  const timer = useAppSelector((state) => displayActiveTimerSelector(state, { recipeId, index: 0 }));
  const isTimerCurrent = useAppSelector((state) => isTimerCurrentSelector(state, { recipeId, timer }));
  return {
    stepTimer: isTimerCurrent ? getStepTimerText(timer, timestamp ?? Date.now()) : undefined,
    stepNumber: stepNumber > 0 ? String(stepNumber) : undefined,
  };
}
