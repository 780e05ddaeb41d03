import { useEffect } from 'react';
import { ReduceMotion, type SharedValue, useSharedValue, withTiming } from 'react-native-reanimated';

interface Options {
  durationMs: number;
  isRunning: boolean;
  /** How full the button is while no time runs. */
  atRest: number;
}

/** Fills a button from 0 to 100 while there is time to press it. */
export function useFill({ durationMs, isRunning, atRest }: Options): SharedValue<number> {
  const fill = useSharedValue(atRest);
  useEffect(() => {
    if (!isRunning) return;
    fill.value = 0;
    // It tells how much time is left, also to those who want less motion.
    fill.value = withTiming(100, { duration: durationMs, reduceMotion: ReduceMotion.Never });
    return () => {
      fill.value = atRest;
    };
  }, [isRunning, durationMs, atRest, fill]);
  return fill;
}
