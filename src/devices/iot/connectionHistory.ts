/**
 * What the app's clients know about their latest attempts to connect. They share it, because the app replaces its client
 * when a connection fails. Each new client would otherwise start with short pauses again.
 */
export class ConnectionHistory {
  /** Number of failures from which the pause before the next attempt was calculated. 0 after a success. */
  failures = 0;
  /** When the next attempt is due, in ms of the monotonic clock. */
  nextAttemptAt = 0;
  /** How long the latest connection lasted, in ms. */
  lastLifeMs = Number.POSITIVE_INFINITY;
}
