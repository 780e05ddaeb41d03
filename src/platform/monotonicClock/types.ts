export interface MonotonicClock {
  /** Ms since some moment in the past. Nobody can set this clock, and it runs on while the phone sleeps. */
  now(): number;
}
