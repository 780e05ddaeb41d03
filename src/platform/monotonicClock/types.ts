export interface MonotonicClock {
  /**
   * Returns the time since a fixed moment in the past, in ms. Users can't change this clock, and it continues while the
   * phone sleeps.
   */
  now(): number;
}
