import { type GuidedTimer, NO_END } from './types';

/** When somebody hears of a timer's end, in ms: only of a step's main timer, and only while that runs. */
export function getReminderTime(timer: GuidedTimer | undefined): number | undefined {
  const { initial, timerFinished, pause, isSilent, inTextTimerIndex, endTimestamp = NO_END } = timer ?? {};
  const isRunning = timer && !initial && !timerFinished && !pause;
  return isRunning && !isSilent && inTextTimerIndex === 0 && endTimestamp < NO_END ? endTimestamp : undefined;
}
