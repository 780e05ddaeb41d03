import { type GuidedTimer, NO_END } from './types';

/**
 * Returns when to notify the user of a timer's end, in ms. Only the main timer of a step notifies, and only while it
 * runs. The timers of a pressure cook don't notify: at their end the cooker is still under pressure, and its own alerts
 * say when it can be opened.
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
  const needsReminder = !isSilent && multiStep === undefined && inTextTimerIndex === 0;
  return isRunning && needsReminder && endTimestamp < NO_END ? endTimestamp : undefined;
}
