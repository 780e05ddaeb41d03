import { useEffect, useState } from 'react';
import { readActiveCook } from '@/cooking/oven/active/activeCook';
import { useTimeAdjustment } from '@/cooking/oven/useTimeAdjustment';
import { impactLight } from '@/platform/haptics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { recipeOvenSelector } from '../engine/oven/recipeOven';
import { useRepeat } from '../toolbar/useRepeat';
import { getOvenTime, getStepClock, getTimerUse } from './stepTime';
import { useOvenStep } from './useOvenStep';

const COLLECT_MS = 1000;

/** The time that the step still takes, by its own timer or by the oven, and how somebody changes it. */
export function useStepTime() {
  const { recipeId, guidedId, deviceId } = useOvenStep();
  const { updateTimer } = useSliceActions('GuidedCooking');
  const { finishTimer } = useSliceActions('GlobalTimer');
  const timer = useAppSelector((state) => activeStepActionTimerSelector(state, { recipeId }));
  const deviceState = useAppSelector((state) => recipeOvenSelector(state, { recipeId }));
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId: guidedId }));
  const [cook] = process?.cookingSessions ?? [];
  const use = getTimerUse({ timer, deviceState, state: process?.applianceSession?.state });

  const processTimestamp = process?.timestamp ?? 0;
  const oven = useTimeAdjustment({
    deviceId,
    processId: guidedId,
    reading: { remainingTime: getOvenTime(cook), processTimestamp },
    isDone: use.isOvenDone,
    collectMs: COLLECT_MS,
    // The timer has followed the press at once.
    onRefused: (seconds) => {
      if (timer?.smart) updateTimer({ recipeId, updateSeconds: -seconds });
    },
  });
  const now = useActiveClock(!use.isIdle && !use.isPaused) ?? Date.now();
  // The oven may wait for somebody to turn the food, and its time with it.
  const isStanding = !timer && readActiveCook(process).isCookingTimerPaused;
  const { left, share } = getStepClock({
    timer,
    reading: { remainingTime: oven.remainingTime, processTimestamp },
    progressPercent: cook?.state_progress_percent ?? 0,
    now: isStanding ? processTimestamp : now,
  });

  const isOver = !!timer && !timer.pause && (timer.endTimestamp ?? 0) <= now;
  const timerId = timer?.timerId;
  useEffect(() => {
    if (isOver && timerId) finishTimer({ timerId, guidedId });
  }, [isOver, timerId, guidedId, finishTimer]);

  /** What a finger that rests on a button has come to, for the step's own timer. */
  const [held, setHeld] = useState(0);
  const shown = left + held;

  /** Takes no more than there is. */
  function press(direction: 1 | -1, apply: (seconds: number) => void) {
    impactLight();
    const seconds = Math.max(direction * use.stepSec, -shown);
    if (seconds === 0) return;
    if (timer) apply(seconds);
    if (use.changesOven) oven.adjust(seconds);
  }
  const change = (updateSeconds: number) => updateTimer({ recipeId, updateSeconds });
  const pressAgain = (direction: 1 | -1) => press(direction, (seconds) => setHeld((sum) => sum + seconds));
  const repeat = useRepeat(pressAgain);
  return {
    ...use,
    timer,
    left: shown,
    share,
    tap: (direction: 1 | -1) => press(direction, change),
    hold(direction: 1 | -1) {
      pressAgain(direction);
      repeat.start(direction);
    },
    /** Ends a hold, if there is one. */
    release() {
      if (!repeat.stop()) return;
      if (held !== 0) change(held);
      setHeld(0);
      if (use.changesOven) oven.send();
    },
  };
}
