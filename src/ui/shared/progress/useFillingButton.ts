import { useEffect } from 'react';
import { ReduceMotion, type SharedValue, useSharedValue, withTiming } from 'react-native-reanimated';
import { useStable } from '@/ui/shared/useStable';

interface Options {
  durationMs: number;
  isRunning?: boolean;
  /** What the button does, unless somebody presses it before or the view goes away. */
  onFull: () => void;
}

/** For a button that presses itself after a while: gives its `loadingPercentage`, which announces it. */
export function useFillingButton({ durationMs, isRunning = true, onFull }: Options): SharedValue<number> {
  const fill = useSharedValue(0);
  const tellFull = useStable(onFull);
  useEffect(() => {
    if (!isRunning) return;
    fill.value = 0;
    // It tells how much time is left, also to those who want less motion.
    fill.value = withTiming(100, { duration: durationMs, reduceMotion: ReduceMotion.Never });
    const timer = setTimeout(tellFull, durationMs);
    return () => clearTimeout(timer);
  }, [isRunning, durationMs, fill, tellFull]);
  return fill;
}
