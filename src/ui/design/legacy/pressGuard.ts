import { useCallback, useRef } from 'react';
import type { GestureResponderEvent } from 'react-native';

/** A press that follows sooner is the second one of a double press. */
export const pressGuard = { leastIntervalMs: 1000 };

/**
 * Whether a press is not the second one of a double press. A finger's press is stamped in time since the phone
 * started, a screen reader's has no stamp and takes the clock's time: a time before the last press is of the other kind.
 */
export const isNewPress = (time: number, lastAccepted?: number): boolean =>
  lastAccepted === undefined || time < lastAccepted || time - lastAccepted >= pressGuard.leastIntervalMs;

/** Lets a press through at most once a second. */
export function usePressGuard<Press extends [event?: GestureResponderEvent]>(
  onPress?: (...press: Press) => void,
) {
  const lastAccepted = useRef<number>(undefined);
  return useCallback(
    (...press: Press) => {
      const time = press[0]?.nativeEvent?.timestamp ?? Date.now();
      if (!isNewPress(time, lastAccepted.current)) return;
      lastAccepted.current = time;
      onPress?.(...press);
    },
    [onPress],
  );
}
