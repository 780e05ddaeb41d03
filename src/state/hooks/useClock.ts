import { useCallback, useEffect, useRef, useState } from 'react';
import { readClock } from '@/state/access/clock';

const TICK_MS = 1000;
const LEAST_DELAY_MS = 100;

/**
 * A clock that ticks once a second while it is started. A late tick doesn't push the next ones later. `timestamp` is
 * the time of the last tick; there is none while the clock stands. Lateness is measured on a clock of its own: the
 * phone's may be set back by an hour.
 */
export function useClock() {
  const [timestamp, setTimestamp] = useState<number>();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const cancel = useCallback(() => {
    clearTimeout(timer.current);
    timer.current = undefined;
  }, []);
  useEffect(() => cancel, [cancel]);

  const startClock = useCallback(() => {
    if (timer.current !== undefined) return;
    const tick = (plannedAt: number) => {
      const now = performance.now();
      setTimestamp(readClock());
      const delay = Math.max(LEAST_DELAY_MS, TICK_MS - (now - plannedAt));
      timer.current = setTimeout(tick, delay, now + delay);
    };
    tick(performance.now());
  }, []);

  const stopClock = useCallback(() => {
    cancel();
    setTimestamp(undefined);
  }, [cancel]);

  return { timestamp, startClock, stopClock };
}
