import type { MonotonicClock } from './types';

/**
 * Longest pause in ms between two readings during which the machine can't have slept. While the page is awake, it reads
 * the clock about once a second.
 */
const AWAKE_MS = 1250;
const LEEWAY_MS = 3000;
/** Time in ms within which users correct a clock that they have set by mistake. */
const MISTAKE_MS = 30_000;

let wall = Date.now();
let awake = performance.now();
let elapsedMs = 0;
const isVisible = () => globalThis.document?.visibilityState === 'visible';
/** Whether the page has been visible since the last reading. */
let wasVisible = isVisible();
/** The last jump of the wall clock that was taken for a sleep: its length, and the time at its end. */
let slept = { ms: 0, until: 0 };

globalThis.document?.addEventListener('visibilitychange', () => {
  wasVisible = false;
});

/**
 * Counts the real time. On most systems, `performance.now()` stops while the machine sleeps, and only the wall clock
 * shows how long it slept. But the wall clock also jumps when the user sets it. If it jumps shortly after the last
 * reading while the page is visible, the machine can't have slept, so the jump isn't counted.
 */
export const monotonicClock: MonotonicClock = {
  now() {
    const byWall = Date.now() - wall;
    const byAwake = performance.now() - awake;
    wall += byWall;
    awake += byAwake;
    const ahead = byWall - byAwake;
    if (Math.abs(ahead) < LEEWAY_MS) {
      elapsedMs += byAwake;
    } else if (ahead > 0 && (!wasVisible || byAwake > AWAKE_MS || byAwake < 0)) {
      elapsedMs += byWall;
      slept = { ms: ahead, until: elapsedMs };
    } else if (Math.abs(ahead + slept.ms) < LEEWAY_MS && elapsedMs - slept.until < MISTAKE_MS) {
      // The last jump was no sleep: the user had set the clock ahead, and has now corrected it.
      elapsedMs += byWall;
      slept = { ms: 0, until: 0 };
    } else {
      elapsedMs += byAwake;
    }
    wasVisible = isVisible();
    return elapsedMs;
  },
};
