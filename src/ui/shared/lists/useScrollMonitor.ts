import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { createScrollHandlers } from './scrollHandlers';

/** A drag that goes over into a swing is one movement. */
const SETTLE_MS = 50;

/**
 * Whether a list moves. Its view is drawn anew only when the movement has begun or settled, not on the way. Give the list
 * `scrollHandlers`.
 */
export function useScrollMonitor() {
  const [scrolling, setScrolling] = useState(false);
  const isMoving = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const follow = useCallback((next: boolean) => {
    if (isMoving.current === next) return;
    isMoving.current = next;
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setScrolling(next), SETTLE_MS);
  }, []);
  useEffect(() => () => clearTimeout(timer.current), []);

  const handleScrollMonitorBegin = useCallback(() => follow(true), [follow]);
  const handleScrollMonitorEnd = useCallback(() => follow(false), [follow]);
  const scrollHandlers = useMemo(
    () => createScrollHandlers(handleScrollMonitorBegin, handleScrollMonitorEnd),
    [handleScrollMonitorBegin, handleScrollMonitorEnd],
  );
  return { handleScrollMonitorBegin, handleScrollMonitorEnd, scrolling, scrollHandlers };
}
