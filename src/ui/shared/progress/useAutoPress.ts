import { useEffect } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { useButtonFillAnimation } from './useButtonFillAnimation';

interface Options {
  durationMs: number;
  isRunning?: boolean;
  /**
   * Action of the button. Called when the time is over, unless `isRunning` turns false or the view is unmounted before.
   */
  onFull: () => void;
}

/**
 * Calls `onFull` after `durationMs`, for a button that presses itself. Returns the button's `loadingPercentage`, which
 * shows the remaining time.
 */
export function useAutoPress({ durationMs, isRunning = true, onFull }: Options): SharedValue<number> {
  const fill = useButtonFillAnimation({ durationMs, isRunning, atRest: 0 });
  const reportFull = useStableCallback(onFull);
  useEffect(() => {
    if (!isRunning) return;
    const timer = setTimeout(reportFull, durationMs);
    return () => clearTimeout(timer);
  }, [isRunning, durationMs, reportFull]);
  return fill;
}
