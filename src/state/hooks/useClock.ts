import { useCallback, useEffect, useRef, useState } from 'react';
import { getClockChangeMs, readClock } from '@/state/access/clock';

const TICK_MS = 1000;
const LEAST_DELAY_MS = 100;

/**
 * A clock that ticks once a second while it is started. `timestamp` is the time of the last tick, or undefined while
 * the clock is stopped. A late tick doesn't delay the next ones. Delays are measured with the monotonic clock, because
 * the user may set the phone's clock.
 */
export function useClock() {
  const [tick, setTick] = useState<{ time: number; totalChangeMs: number }>();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const cancel = useCallback(() => {
    clearTimeout(timer.current);
    timer.current = undefined;
  }, []);
  useEffect(() => cancel, [cancel]);

  const startClock = useCallback(() => {
    if (timer.current !== undefined) return;
    const updateTime = (plannedAt: number) => {
      const now = performance.now();
      setTick({ time: readClock(), totalChangeMs: getClockChangeMs() });
      const delay = Math.max(LEAST_DELAY_MS, TICK_MS - (now - plannedAt));
      timer.current = setTimeout(updateTime, delay, now + delay);
    };
    updateTime(performance.now());
  }, []);

  const stopClock = useCallback(() => {
    cancel();
    setTick(undefined);
  }, [cancel]);

  // Correct the last tick if the phone's clock was set since. Otherwise a timer could seem to have ended until the next
  // tick.
  const timestamp = tick && tick.time + getClockChangeMs() - tick.totalChangeMs;
  return { timestamp, startClock, stopClock };
}
