import { useMemo } from 'react';
import { formatTime } from '@/base/time/durations';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { selectActiveTimer } from '@/state/guidedCookingV2/selectors';
import type { GuidedCookingV2Timer } from '@/state/guidedCookingV2/types';

/** A step's timer as it is shown, and what can be done with it. Without a timer nothing happens. */
export function useTimerActions(timer: GuidedCookingV2Timer | undefined) {
  const actions = useSliceActions('GuidedCookingV2');
  return useMemo(() => {
    const { id, status, durationSeconds = 0, remainingSeconds = 0 } = timer ?? {};
    const onTimer = (act: (payload: { timerId: string }) => unknown) => () => {
      if (id) act({ timerId: id });
    };
    return {
      timer,
      hasTimer: !!timer,
      formattedTime: formatTime(remainingSeconds),
      formattedDuration: formatTime(durationSeconds),
      /** What has passed of it, from 0 to 1. */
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

/** The timer that runs, or else one that is paused. */
export const useActiveTimer = (): TimerView => useTimerActions(useAppSelector(selectActiveTimer));
