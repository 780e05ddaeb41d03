import { createAction, type Middleware } from '@reduxjs/toolkit';
import { storage } from '@/platform/keyValue';
import { monotonicClock } from '@/platform/monotonicClock';
import { saveStateNow } from './saveStateNow';

/**
 * The phone's clock was set. The payload is the difference in ms. Slices add it to their stored times, so that cooks
 * keep their remaining time.
 */
export const clockChanged = createAction<number>('APP_CLOCK_SET');

/** Largest clock change that is ignored, in ms. Phones make such small corrections automatically. */
const LEEWAY_MS = 3000;
const OFFSET_KEY = 'clock/lead';
const AGE_KEY = 'clock/age';

/** How far the phone's clock was ahead of the monotonic clock at the last check, in ms. */
let clockOffset = Date.now() - monotonicClock.now();
/** Sum of all clock changes since the app started, in ms. */
let totalChangeMs = 0;
let reportClockChange: (changeMs: number) => void = () => undefined;

/**
 * Returns the phone's time in ms. If the clock was set, first corrects the times in the state, so that they can be
 * compared with the result.
 */
export function readClock(): number {
  const now = Date.now();
  const changeMs = now - monotonicClock.now() - clockOffset;
  clockOffset += changeMs;
  if (Math.abs(changeMs) > LEEWAY_MS) {
    totalChangeMs += changeMs;
    reportClockChange(changeMs);
  }
  return now;
}

/**
 * Returns by how many ms the clock was set since the app started. Use it to correct times that are kept outside the
 * state.
 */
export const getClockChangeMs = () => totalChangeMs;

/**
 * Checks before each action whether the clock was set. Stored times are then corrected before the action adds new ones.
 */
export const clockMiddleware: Middleware = ({ dispatch }) => {
  clockOffset = Date.now() - monotonicClock.now();
  reportClockChange = (changeMs) => {
    dispatch(clockChanged(changeMs));
    // Save the corrected times at once. If the app closed before they were stored, the next start would use the old
    // times without correcting them.
    saveStateNow();
    storeOffset();
  };
  return (next) => (action) => {
    readClock();
    return next(action);
  };
};

function storeOffset() {
  storage.set(OFFSET_KEY, clockOffset);
  storage.set(AGE_KEY, monotonicClock.now());
}

/**
 * Reports whether the clock was set while the app was closed. Call this once the state is restored. The monotonic clock
 * restarts with the phone, and in browsers with the page. Such a restart looks like a clock change, but is ignored.
 */
export function reportClockChangeAtStart(): void {
  const [oldOffset, age = 0] = [storage.getNumber(OFFSET_KEY), storage.getNumber(AGE_KEY)];
  readClock();
  const changeMs = clockOffset - (oldOffset ?? clockOffset);
  if (Math.abs(changeMs) > LEEWAY_MS && changeMs < age && monotonicClock.now() > age)
    reportClockChange(changeMs);
  else storeOffset();
}
