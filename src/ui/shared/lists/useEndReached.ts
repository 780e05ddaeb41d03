import { useRef } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

/** How near the end is, in visible lengths. */
const NEAR = 0.2;

/**
 * Asks for the next page once per scroll. The list itself tells of its end with each change of its height: a footer that
 * comes and goes with a failing request would ask for ever.
 */
export function useEndReached(data: unknown, onEndReached: (() => void) | undefined, near = NEAR) {
  const answered = useRef<unknown>(undefined);
  const forget = () => {
    answered.current = undefined;
  };
  return {
    onEndReachedThreshold: near,
    onEndReached() {
      // What a page has brought may be too little to scroll.
      if (!onEndReached || answered.current === data) return;
      answered.current = data;
      onEndReached();
    },
    onMomentumScrollBegin: forget,
    /** Browsers know no momentum. */
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      const { contentSize, contentOffset, layoutMeasurement: visible } = nativeEvent;
      if (contentSize.height - contentOffset.y - visible.height > near * visible.height) forget();
    },
  };
}
