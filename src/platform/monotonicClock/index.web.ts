import type { MonotonicClock } from './types';

/** A page that asks about once a second is awake. After a sleep the next question comes late. */
const AWAKE_MS = 1250;
const LEEWAY_MS = 3000;
/** A person who has set the clock by mistake puts it right at once. */
const MISTAKE_MS = 30_000;

let wall = Date.now();
let awake = performance.now();
let passed = 0;
const isSeen = () => globalThis.document?.visibilityState === 'visible';
/** The page was in sight since the last question. */
let wasSeen = isSeen();
/** What was last taken for a sleep: how long it was, and when it ended. */
let slept = { ms: 0, until: 0 };

globalThis.document?.addEventListener('visibilitychange', () => {
  wasSeen = false;
});

/**
 * On most systems `performance.now()` stands still while the machine sleeps, and the wall clock alone knows how long that was.
 * But a page that was in sight and has asked a moment ago can't have slept: then somebody has set the clock.
 */
export const monotonicClock: MonotonicClock = {
  now() {
    const byWall = Date.now() - wall;
    const byAwake = performance.now() - awake;
    wall += byWall;
    awake += byAwake;
    const ahead = byWall - byAwake;
    if (Math.abs(ahead) < LEEWAY_MS) {
      passed += byAwake;
    } else if (ahead > 0 && (!wasSeen || byAwake > AWAKE_MS || byAwake < 0)) {
      passed += byWall;
      slept = { ms: ahead, until: passed };
    } else if (Math.abs(ahead + slept.ms) < LEEWAY_MS && passed - slept.until < MISTAKE_MS) {
      // It was no sleep: the clock was set ahead, and is put right again.
      passed += byWall;
      slept = { ms: 0, until: 0 };
    } else {
      passed += byAwake;
    }
    wasSeen = isSeen();
    return passed;
  },
};
