import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { createScrollHandlers } from './scrollHandlers';

/**
 * Delay in ms before a start or an end of scrolling is reported. So a drag and the momentum after it count as one
 * movement.
 */
const REPORT_DELAY_MS = 50;

/**
 * Whether a list is scrolling. The view renders again only when the movement has begun or ended. Pass `scrollHandlers`
 * to the list.
 */
export function useScrollMonitor() {
  const [scrolling, setScrolling] = useState(false);
  const isMoving = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const follow = useCallback((next: boolean) => {
    if (isMoving.current === next) return;
    isMoving.current = next;
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setScrolling(next), REPORT_DELAY_MS);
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
