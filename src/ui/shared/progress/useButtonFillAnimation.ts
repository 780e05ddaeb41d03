import { useEffect } from 'react';
import { ReduceMotion, type SharedValue, useSharedValue, withTiming } from 'react-native-reanimated';

interface Options {
  durationMs: number;
  isRunning: boolean;
  /** Fill of the button while `isRunning` is false, from 0 to 100. */
  atRest: number;
}

/** Returns a value that rises from 0 to 100 in `durationMs`, to show on a button how much time remains. */
export function useButtonFillAnimation({ durationMs, isRunning, atRest }: Options): SharedValue<number> {
  const fill = useSharedValue(atRest);
  useEffect(() => {
    if (!isRunning) return;
    fill.value = 0;
    // Ignore "reduce motion", because the fill shows the remaining time.
    fill.value = withTiming(100, { duration: durationMs, reduceMotion: ReduceMotion.Never });
    return () => {
      fill.value = atRest;
    };
  }, [isRunning, durationMs, atRest, fill]);
  return fill;
}
