import { useEffect, useState } from 'react';
import { readActiveCook } from '@/cooking/oven/active/activeCook';
import { useTimeAdjustment } from '@/cooking/oven/useTimeAdjustment';
import { impactLight } from '@/platform/haptics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { recipeOvenSelector } from '../engine/oven/recipeOven';
import { isTimeOver } from '../engine/timers/followOvenTime';
import { useRepeat } from '../toolbar/useRepeat';
import { getOvenTime, getStepClock, getTimerUse, readTimer } from './stepTime';
import { useOvenStep } from './useOvenStep';

const COLLECT_MS = 1000;
/** Reports waver by less. */
const LEAST_CHANGE_SEC = 5;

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
  /** The oven may wait for somebody to turn the food, and its time with it. */
  const isStanding = timer ? !!timer.pause : readActiveCook(process).isCookingTimerPaused;
  const oven = useTimeAdjustment({
    deviceId,
    processId: guidedId,
    reading: {
      remainingTime: timer?.smart ? readTimer(timer, processTimestamp) : getOvenTime(cook),
      processTimestamp,
    },
    aim: timer?.timerId,
    isStanding,
    isDone: use.isOvenDone,
    collectMs: COLLECT_MS,
    readOven: getOvenTime,
    // The step would be over, and the oven off, while that is being given more time.
    onTold(updateSeconds) {
      if (timer?.smart) updateTimer({ recipeId, updateSeconds });
    },
    // Its reports may have moved the timer already. But it doesn't count each step, and says nothing while it stands.
    onSettled(left) {
      if (!timer?.smart) return;
      const updateSeconds = left - readTimer(timer, Date.now());
      if (Math.abs(updateSeconds) >= LEAST_CHANGE_SEC) updateTimer({ recipeId, updateSeconds });
    },
  });
  const now = useActiveClock(!use.isIdle && !use.isPaused) ?? Date.now();
  const { left, share } = getStepClock({
    timer,
    reading: { remainingTime: oven.remainingTime, processTimestamp },
    progressPercent: cook?.state_progress_percent ?? 0,
    now: isStanding ? processTimestamp : now,
  });

  // Time that the oven is just being given may come after the end that the timer still has.
  const isOver = !!timer && left <= 0 && isTimeOver(timer, process, now);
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
    if (use.changesOven) oven.adjust(seconds);
    else apply(seconds);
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
