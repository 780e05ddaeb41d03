/** A connection that failed sooner than this, in ms, was closed at once. */
const SHORT_LIFE_MS = 1500;

/**
 * Returns how long a new connection must last before the app uses it, in ms. `lastLifeMs` is how long the previous one
 * was used before it failed. A firewall or a failing service may accept every connection and close it again.
 */
export const getTestPeriodMs = (lastLifeMs: number): number =>
  lastLifeMs < SHORT_LIFE_MS ? 2 * lastLifeMs : 0;
