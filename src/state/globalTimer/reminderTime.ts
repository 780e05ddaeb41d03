import { type GuidedTimer, NO_END } from './types';

/**
 * When somebody hears of a timer's end, in ms: only of a step's main timer, and only while that runs. At the end of a pressure
 * cook's time nobody can look after the food, as the pot is under pressure; its own alerts say when it opens.
 */
export function getReminderTime(timer: GuidedTimer | undefined): number | undefined {
  const {
    initial,
    timerFinished,
    pause,
    isSilent,
    inTextTimerIndex,
    multiStep,
    endTimestamp = NO_END,
  } = timer ?? {};
  const isRunning = timer && !initial && !timerFinished && !pause;
  const isTold = !isSilent && multiStep === undefined && inTextTimerIndex === 0;
  return isRunning && isTold && endTimestamp < NO_END ? endTimestamp : undefined;
}
