import { useEffect, useState } from 'react';
import { readActiveCook } from '@/cooking/oven/active/activeCook';
import { useTimeAdjustment } from '@/cooking/oven/useTimeAdjustment';
import { impactLight } from '@/platform/haptics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { recipeOvenStateSelector } from '../engine/oven/recipeOven';
import { isTimeOver } from '../engine/timers/ovenTimeSync';
import { useHoldToRepeat } from '../toolbar/useHoldToRepeat';
import { getOvenTimeLeft, getStepClock, getToolbarTimer, readTimer } from './stepTime';
import { useOvenStep } from './useOvenStep';

const COLLECT_MS = 1000;
/**
 * Smallest difference from the oven's time for which the timer is corrected. Smaller differences are normal between two
 * reports.
 */
const LEAST_CHANGE_SEC = 5;

/** Returns the step's remaining time, by its own timer or by the oven, and functions that change it. */
export function useStepTime() {
  const { recipeId, guidedId, deviceId } = useOvenStep();
  const { updateTimer } = useSliceActions('GuidedCooking');
  const { finishTimer } = useSliceActions('GlobalTimer');
  const timer = useAppSelector((state) => activeStepActionTimerSelector(state, { recipeId }));
  const deviceState = useAppSelector((state) => recipeOvenStateSelector(state, { recipeId }));
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId: guidedId }));
  const [cook] = process?.cookingSessions ?? [];
  const toolbarTimer = getToolbarTimer({ timer, deviceState, state: process?.applianceSession?.state });

  const processTimestamp = process?.timestamp ?? 0;
  /** Whether the time is paused, for example while the oven waits for the user to turn the food. */
  const isTimerPaused = timer ? !!timer.pause : readActiveCook(process).isCookingTimerPaused;
  const oven = useTimeAdjustment({
    deviceId,
    processId: guidedId,
    reading: {
      remainingTime: timer?.smart ? readTimer(timer, processTimestamp) : getOvenTimeLeft(cook),
      processTimestamp,
    },
    timerId: timer?.timerId,
    isTimerPaused,
    isDone: toolbarTimer.isOvenDone,
    collectMs: COLLECT_MS,
    readOven: getOvenTimeLeft,
    // Change the timer at once. Otherwise the step could end, and stop the oven, while the oven is getting more time.
    onSent(updateSeconds) {
      if (timer?.smart) updateTimer({ recipeId, updateSeconds });
    },
    // Correct the timer if it still differs from the oven's time. The oven's reports usually correct it, but not for
    // steps that the oven doesn't count, or while the oven is paused.
    onOutcome(left) {
      if (!timer?.smart) return;
      const updateSeconds = left - readTimer(timer, Date.now());
      if (Math.abs(updateSeconds) >= LEAST_CHANGE_SEC) updateTimer({ recipeId, updateSeconds });
    },
  });
  const now = useActiveClock(!toolbarTimer.isIdle && !toolbarTimer.isPaused) ?? Date.now();
  const { left, share } = getStepClock({
    timer,
    reading: { remainingTime: oven.remainingTime, processTimestamp },
    progressPercent: cook?.state_progress_percent ?? 0,
    now: isTimerPaused ? processTimestamp : now,
  });

  // Whether the step's time is over. `left` alone can't tell: it already includes time that is being sent to the oven,
  // while the timer may still have its old end.
  const isOver = !!timer && left <= 0 && isTimeOver(timer, process, now);
  const timerId = timer?.timerId;
  useEffect(() => {
    if (isOver && timerId) finishTimer({ timerId, guidedId });
  }, [isOver, timerId, guidedId, finishTimer]);

  /** Seconds that the user has added or removed so far by holding a button. For the step's own timer. */
  const [heldSeconds, setHeldSeconds] = useState(0);
  const shown = left + heldSeconds;

  /** Adds or removes time, but never removes more than is left. */
  function press(direction: 1 | -1, apply: (seconds: number) => void) {
    impactLight();
    const seconds = Math.max(direction * toolbarTimer.stepSec, -shown);
    if (seconds === 0) return;
    if (toolbarTimer.changesOven) oven.adjust(seconds);
    else apply(seconds);
  }
  const change = (updateSeconds: number) => updateTimer({ recipeId, updateSeconds });
  const pressAgain = (direction: 1 | -1) =>
    press(direction, (seconds) => setHeldSeconds((sum) => sum + seconds));
  const repeat = useHoldToRepeat(pressAgain);
  return {
    ...toolbarTimer,
    timer,
    left: shown,
    share,
    tap: (direction: 1 | -1) => press(direction, change),
    hold(direction: 1 | -1) {
      pressAgain(direction);
      repeat.start(direction);
    },
    /** Ends a long press, if there is one. */
    release() {
      if (!repeat.stop()) return;
      if (heldSeconds !== 0) change(heldSeconds);
      setHeldSeconds(0);
      if (toolbarTimer.changesOven) oven.send();
    },
  };
}
