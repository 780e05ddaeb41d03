import { useEffect } from 'react';
import { type SharedValue, useSharedValue, withTiming } from 'react-native-reanimated';
import { TAP_WINDOW_MS } from './useTapWindow';

/** How full the button is that confirms an alert: from 0 to 100 while there is time for it. */
export function useTapFill(isTimed: boolean): SharedValue<number> {
  const fill = useSharedValue(100);
  useEffect(() => {
    if (!isTimed) return;
    fill.value = 0;
    fill.value = withTiming(100, { duration: TAP_WINDOW_MS });
  }, [fill, isTimed]);
  return fill;
}
