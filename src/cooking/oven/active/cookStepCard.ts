import { StateReason } from '@/base/catalogue/ovenStates';
import type { CookStepCardProps } from '@/cooking/oven/cards/CookStepCard';
import type { OvenProcess } from '@/state/process/types';
import { type ActiveCook, MAX_IDLE_TIME } from './activeCook';

interface StepCardData {
  cook: Pick<ActiveCook, 'isToast' | 'isActiveStep'>;
  process: OvenProcess | undefined;
  /** Whether the oven is connected and nothing blocks the cook. */
  isRunning: boolean;
  activeStepTitle: string | undefined;
  activeStepDescription: string | undefined;
  /** Seconds for which the oven still waits for the user. */
  activeStepRemainingTime: number | undefined;
  upNextCopy: string | undefined;
  /** Estimated time until the next step, as text. */
  estimatedTime: string;
  /** Heading of the next step. */
  upNext: string;
}

/** Returns the props of the card for the step that waits for the user, or else for the next step. */
export function getCookStepCardProps(data: StepCardData): CookStepCardProps | undefined {
  const { cook, process, isRunning, upNextCopy, upNext, estimatedTime } = data;
  // Toast has no steps, only buttons that change its time.
  if (cook.isToast) return { variant: 'preview' };
  const waiting = {
    maxIdleTime: MAX_IDLE_TIME,
    timeProps: {
      remainingTime: data.activeStepRemainingTime,
      processTimestamp: process?.timestamp,
      isPaused: process?.cookingSessions?.[0]?.state_reason === StateReason.COOKING_TIMER_PAUSE_ON_DOOR_OPEN,
    },
  };
  if (cook.isActiveStep) {
    const { activeStepTitle: cookStep, activeStepDescription: caption } = data;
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
