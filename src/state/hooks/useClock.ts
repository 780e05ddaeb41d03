import { useCallback, useEffect, useRef, useState } from 'react';
import { getSetMs, readClock } from '@/state/access/clock';

const TICK_MS = 1000;
const LEAST_DELAY_MS = 100;

/**
 * A clock that ticks once a second while it is started. A late tick doesn't push the next ones later. `timestamp` is
 * the time of the last tick; there is none while the clock stands. Lateness is measured on a clock of its own: the
 * phone's may be set back by an hour.
 */
export function useClock() {
  const [tick, setTick] = useState<{ time: number; setMs: number }>();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const cancel = useCallback(() => {
    clearTimeout(timer.current);
    timer.current = undefined;
  }, []);
  useEffect(() => cancel, [cancel]);

  const startClock = useCallback(() => {
    if (timer.current !== undefined) return;
    const turn = (plannedAt: number) => {
      const now = performance.now();
      setTick({ time: readClock(), setMs: getSetMs() });
      const delay = Math.max(LEAST_DELAY_MS, TICK_MS - (now - plannedAt));
      timer.current = setTimeout(turn, delay, now + delay);
    };
    turn(performance.now());
  }, []);

  const stopClock = useCallback(() => {
    cancel();
    setTick(undefined);
  }, [cancel]);

  // What is in the state moves before the next tick: by the last one's time, a timer could seem to be over.
  const timestamp = tick && tick.time + getSetMs() - tick.setMs;
  return { timestamp, startClock, stopClock };
}
