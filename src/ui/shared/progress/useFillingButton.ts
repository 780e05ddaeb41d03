import { useEffect } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { useStable } from '@/ui/shared/useStable';
import { useFill } from './useFill';

interface Options {
  durationMs: number;
  isRunning?: boolean;
  /** What the button does, unless somebody presses it before or the view goes away. */
  onFull: () => void;
}

/** For a button that presses itself after a while: gives its `loadingPercentage`, which announces it. */
export function useFillingButton({ durationMs, isRunning = true, onFull }: Options): SharedValue<number> {
  const fill = useFill({ durationMs, isRunning, atRest: 0 });
  const tellFull = useStable(onFull);
  useEffect(() => {
    if (!isRunning) return;
    const timer = setTimeout(tellFull, durationMs);
    return () => clearTimeout(timer);
  }, [isRunning, durationMs, tellFull]);
  return fill;
}
