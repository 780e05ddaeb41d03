import type { NativeScrollEvent } from 'react-native';
import type { CreateScrollHandlers } from './scrollHandlers';

const hasScrollEndEvent = 'onscrollend' in window;
/**
 * Without a scroll event for this time (in ms), the list counts as stopped. For older browsers, which don't report the
 * end of scrolling.
 */
const SCROLL_END_MS = 100;

/** Version for browsers, which report only that a list is scrolling, but not why. */
export const createScrollHandlers: CreateScrollHandlers = (begin, end) => {
  let latest: NativeScrollEvent | undefined;
  let rest = { x: 0, y: 0 };
  let timer: ReturnType<typeof setTimeout> | undefined;
  function stop() {
    // Copy the position, because `contentOffset` always returns the list's current one.
    if (latest) rest = { x: latest.contentOffset.x, y: latest.contentOffset.y };
    end();
  }
  return {
    onScroll({ nativeEvent }) {
      latest = nativeEvent;
      const { x, y } = nativeEvent.contentOffset;
      // Ignore the last event, which browsers repeat after the end.
      if (x === rest.x && y === rest.y) return;
      begin();
      if (hasScrollEndEvent) {
        document.addEventListener('scrollend', stop, { capture: true, once: true });
      } else {
        clearTimeout(timer);
        timer = setTimeout(stop, SCROLL_END_MS);
      }
    },
  };
};
