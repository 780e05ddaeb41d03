import { useMemo } from 'react';
import { formatTime } from '@/base/time/durations';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { selectActiveTimer } from '@/state/guidedCookingV2/selectors';
import type { GuidedCookingV2Timer } from '@/state/guidedCookingV2/types';

/** Returns a timer's values for display, and functions that control it. Without a timer, the functions do nothing. */
export function useTimerActions(timer: GuidedCookingV2Timer | undefined) {
  const actions = useSliceActions('GuidedCookingV2');
  return useMemo(() => {
    const { id, status, durationSeconds = 0, remainingSeconds = 0 } = timer ?? {};
    const onTimer = (callback: (payload: { timerId: string }) => unknown) => () => {
      if (id) callback({ timerId: id });
    };
    return {
      timer,
      hasTimer: !!timer,
      formattedTime: formatTime(remainingSeconds),
      formattedDuration: formatTime(durationSeconds),
      /** Elapsed part of the timer, from 0 to 1. */
      progress: durationSeconds > 0 ? 1 - remainingSeconds / durationSeconds : 0,
      remainingSeconds,
      isIdle: status === 'idle',
      isRunning: status === 'running',
      isPaused: status === 'paused',
      isFinished: status === 'finished',
      startTimer: onTimer(actions.startTimer),
      pauseTimer: onTimer(actions.pauseTimer),
      resumeTimer: onTimer(actions.resumeTimer),
      restartTimer: onTimer(actions.restartTimer),
      adjustTimer(adjustSeconds: number) {
        if (id) actions.adjustTimer({ timerId: id, adjustSeconds });
      },
    };
  }, [timer, actions]);
}

export type TimerView = ReturnType<typeof useTimerActions>;

/** Returns the running timer, or else a paused one. */
export const useActiveTimer = (): TimerView => useTimerActions(useAppSelector(selectActiveTimer));
