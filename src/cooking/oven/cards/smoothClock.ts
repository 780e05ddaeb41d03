import { getTimeInSecond } from '@/base/time/timestamps';

/** A timer as reported by an oven. */
export interface TimerReading {
  /** Seconds. */
  remainingTime: number;
  /** Time of the report, in ms. */
  processTimestamp: number;
}

/** The latest reading, and by how many seconds the shown time is below it. */
interface ShownReading {
  reading: TimerReading;
  offset: number;
}

/**
 * Reported times vary slightly. If a report would increase the shown time by less than this, in seconds, the timer
 * continues instead of jumping back.
 */
const LEAST_JUMP_SEC = 4;

export const readTime = ({ remainingTime, processTimestamp }: TimerReading, now: number): number =>
  Math.max(
    0,
    getTimeInSecond({
      remainingSecond: remainingTime,
      currentTimestamp: now,
      stateTimestamp: processTimestamp,
    }) ?? 0,
  );

export const readShownTime = ({ reading, offset }: ShownReading, now: number): number =>
  Math.max(0, readTime(reading, now) - offset);

/** Returns the new reading with an offset that keeps the shown time from jumping back. */
export function updateShownReading(shown: ShownReading, next: TimerReading, now: number): ShownReading {
  const isReport = next.processTimestamp !== shown.reading.processTimestamp;
  const rise = isReport ? readTime(next, now) - readShownTime(shown, now) : 0;
  return { reading: next, offset: rise > 0 && rise < LEAST_JUMP_SEC ? rise : 0 };
}
