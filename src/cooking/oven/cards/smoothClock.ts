import { getTimeInSecond } from '@/base/time/timestamps';

/** What an oven reported of a timer. */
export interface TimerReading {
  /** Seconds. */
  remainingTime: number;
  /** When it was reported, in ms. */
  processTimestamp: number;
}

/** A reading, and by how many seconds the clock stays behind it. */
interface ShownReading {
  reading: TimerReading;
  offset: number;
}

/** Reports waver by a moment. Up to here a clock goes on instead of jumping back. */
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

/** Goes over to the next reading. */
export function follow(shown: ShownReading, next: TimerReading, now: number): ShownReading {
  const isReport = next.processTimestamp !== shown.reading.processTimestamp;
  const rise = isReport ? readTime(next, now) - readShownTime(shown, now) : 0;
  return { reading: next, offset: rise > 0 && rise < LEAST_JUMP_SEC ? rise : 0 };
}
