import { useRef } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

/** The next page is requested at this distance from the end of the list, as a fraction of its visible height. */
const NEAR = 0.2;

/**
 * Returns list properties that request the next page at most once per scroll. The list itself calls `onEndReached`
 * after each change of its height. A failed request changes the height of the footer, so the list would repeat the
 * request endlessly.
 */
export function useEndReached(data: unknown, onEndReached: (() => void) | undefined, near = NEAR) {
  const handledData = useRef<unknown>(undefined);
  const forget = () => {
    handledData.current = undefined;
  };
  return {
    onEndReachedThreshold: near,
    onEndReached() {
      // Without another scroll, request a page only if there is new data. The last page may have been so short that
      // there is nothing to scroll.
      if (!onEndReached || handledData.current === data) return;
      handledData.current = data;
      onEndReached();
    },
    onMomentumScrollBegin: forget,
    /** Browsers don't report the momentum of a scroll. There, a scroll away from the end allows the next request. */
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      const { contentSize, contentOffset, layoutMeasurement: visible } = nativeEvent;
      if (contentSize.height - contentOffset.y - visible.height > near * visible.height) forget();
    },
  };
}
