import { useEffect } from 'react';
import { ReduceMotion, type SharedValue, useSharedValue, withTiming } from 'react-native-reanimated';
import { TAP_WINDOW_MS } from './useTapWindow';

/** How full the button is that confirms an alert: from 0 to 100 while there is time for it. */
export function useTapFill(isTimed: boolean): SharedValue<number> {
  const fill = useSharedValue(100);
  useEffect(() => {
    if (!isTimed) return;
    fill.value = 0;
    // It tells how much time is left, also to those who want less motion.
    fill.value = withTiming(100, { duration: TAP_WINDOW_MS, reduceMotion: ReduceMotion.Never });
  }, [fill, isTimed]);
  return fill;
}
