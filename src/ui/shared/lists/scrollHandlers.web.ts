import type { NativeScrollEvent } from 'react-native';
import type { CreateScrollHandlers } from './scrollHandlers';

const tellsEnd = 'onscrollend' in window;
/** Older browsers don't tell when a list stands still. */
const STILL_AFTER_MS = 100;

/** Browsers know no drag and no momentum, only that something moves. */
export const createScrollHandlers: CreateScrollHandlers = (begin, end) => {
  let latest: NativeScrollEvent | undefined;
  let rest = { x: 0, y: 0 };
  let timer: ReturnType<typeof setTimeout> | undefined;
  function stop() {
    // Read now: where the list is, not where it was at the last event.
    if (latest) rest = { x: latest.contentOffset.x, y: latest.contentOffset.y };
    end();
  }
  return {
    onScroll({ nativeEvent }) {
      latest = nativeEvent;
      const { x, y } = nativeEvent.contentOffset;
      // The last event comes once more when all is over.
      if (x === rest.x && y === rest.y) return;
      begin();
      if (tellsEnd) {
        document.addEventListener('scrollend', stop, { capture: true, once: true });
      } else {
        clearTimeout(timer);
        timer = setTimeout(stop, STILL_AFTER_MS);
      }
    },
  };
};
