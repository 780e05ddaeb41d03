import { StateReason } from '@/base/catalogue/ovenStates';
import type { CookStepCardProps } from '@/cooking/oven/cards/CookStepCard';
import type { CookProcess } from '@/state/process/types';
import { type ActiveCook, MAX_IDLE_TIME } from './activeCook';

interface Facts {
  cook: Pick<ActiveCook, 'isToast' | 'isActiveStep'>;
  process: CookProcess | undefined;
  /** The oven is reached and nothing holds the cook up. */
  isRunning: boolean;
  activeStepTitle: string | undefined;
  activeStepDescription: string | undefined;
  /** Seconds that the oven still waits. */
  activeStepRemainingTime: number | undefined;
  upNextCopy: string | undefined;
  /** In how many minutes that comes. */
  estimatedTime: string;
  /** The words above it. */
  upNext: string;
}

/** The step that waits for somebody, else the one that comes next. */
export function getCookStep(facts: Facts): CookStepCardProps | undefined {
  const { cook, process, isRunning, upNextCopy, upNext, estimatedTime } = facts;
  // Toast has no steps, only buttons for its time.
  if (cook.isToast) return { variant: 'preview' };
  const waiting = {
    maxIdleTime: MAX_IDLE_TIME,
    timeProps: {
      remainingTime: facts.activeStepRemainingTime,
      processTimestamp: process?.timestamp,
      isPaused: process?.cookingSessions?.[0]?.state_reason === StateReason.COOKING_TIMER_PAUSE_ON_DOOR_OPEN,
    },
  };
  if (cook.isActiveStep) {
    const { activeStepTitle: cookStep, activeStepDescription: caption } = facts;
    return { variant: 'active', cookStep, caption, ...waiting };
  }
  if (!upNextCopy || !isRunning) return undefined;
  return {
    variant: 'preview',
    header: upNext,
    cookStep: `${upNextCopy} ${estimatedTime}`.trim(),
    ...waiting,
  };
}
