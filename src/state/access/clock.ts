import { createAction, type Middleware } from '@reduxjs/toolkit';
import { storage } from '@/platform/keyValue';
import { monotonicClock } from '@/platform/monotonicClock';
import { storeAtOnce } from './storeAtOnce';

/** Somebody has set the phone's clock, by so many ms: what was noted by the old time moves along, as food takes as long as before. */
export const clockSet = createAction<number>('APP_CLOCK_SET');

/** By less than this, phones correct their clocks themselves. */
const LEEWAY_MS = 3000;
const LEAD_KEY = 'clock/lead';
const AGE_KEY = 'clock/age';

/** How far the phone's clock was ahead of the monotonic one at the last look. */
let lead = Date.now() - monotonicClock.now();
/** The sum of all that was set. */
let setMs = 0;
let tell: (setBy: number) => void = () => undefined;

/** The time in ms. Code that compares it with a time in the state asks here, so that both are told by the same clock. */
export function readClock(): number {
  const now = Date.now();
  const setBy = now - monotonicClock.now() - lead;
  lead += setBy;
  if (Math.abs(setBy) > LEEWAY_MS) {
    setMs += setBy;
    tell(setBy);
  }
  return now;
}

/** By how many ms the clock was set since the app's start: a time that somebody keeps elsewhere than in the state moves by it, too. */
export const getSetMs = () => setMs;

/** Looks at the clock before each action: what it notes is by the clock as it is now, and what is there already by the one before. */
export const clockMiddleware: Middleware = ({ dispatch }) => {
  lead = Date.now() - monotonicClock.now();
  tell = (setBy) => {
    dispatch(clockSet(setBy));
    // The next start couldn't tell that what is stored is still by the clock as it was before.
    storeAtOnce();
    keepLead();
  };
  return (next) => (action) => {
    readClock();
    return next(action);
  };
};

function keepLead() {
  storage.set(LEAD_KEY, lead);
  storage.set(AGE_KEY, monotonicClock.now());
}

/**
 * Tells what was set while the app was closed, once the state is restored. The monotonic clock begins anew with the phone, in
 * browsers with the page: that looks as if the other had been set ahead by all the time before.
 */
export function recallClock(): void {
  const [oldLead, age = 0] = [storage.getNumber(LEAD_KEY), storage.getNumber(AGE_KEY)];
  readClock();
  const setBy = lead - (oldLead ?? lead);
  if (Math.abs(setBy) > LEEWAY_MS && setBy < age && monotonicClock.now() > age) tell(setBy);
  else keepLead();
}
