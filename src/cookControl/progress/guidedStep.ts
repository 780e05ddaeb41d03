import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { secondsToTime } from '@/base/time/durations';
import { useAppSelector } from '@/state/access/hooks';
import { displayActiveTimerSelector } from '@/state/globalTimer/selectors';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { isTimerHeardSelector } from '@/state/guidedCooking/heardRecipe';
import type { CookProcess } from '@/state/process/types';

/** How long pressure takes to come and go depends on the food. */
const withoutTime: readonly (number | undefined)[] = [
  OPERATING_STATE.BUILD_PRESSURE,
  OPERATING_STATE.RELEASE_PRESSURE,
];

/** What a step's timer reads at the time `now`, in ms. */
export function getStepTimerText(timer: GuidedTimer | undefined, now: number): string | undefined {
  if (!timer || withoutTime.includes(timer.multiStep)) return undefined;
  const { pause, frozenRemainingTime = 0, endTimestamp = 0 } = timer;
  return secondsToTime(Math.floor((pause ? frozenRemainingTime : endTimestamp - now) / 1000));
}

interface Props {
  process: CookProcess;
  timestamp: number | undefined;
}

/** The step at which a guided recipe is, and its timer. */
export function useGuidedStep({ process, timestamp }: Props) {
  const { recipeId, stepNumber = 0 } = process;
  const timer = useAppSelector((state) => displayActiveTimerSelector(state, { recipeId, index: 0 }));
  const isHeard = useAppSelector((state) => isTimerHeardSelector(state, { recipeId, timer }));
  return {
    stepTimer: isHeard ? getStepTimerText(timer, timestamp ?? Date.now()) : undefined,
    stepNumber: stepNumber > 0 ? String(stepNumber) : undefined,
  };
}
