interface Backoff {
  /** Number of the attempt, from 0. */
  attempt: number;
  baseDelay?: number;
  maxDelay?: number;
  jitterPercentage?: number;
}

/**
 * Returns the time in ms to wait before an attempt. It doubles with each attempt, up to `maxDelay`. A random part
 * (jitter) keeps many apps from sending requests at the same time.
 */
export function getBackoffDelay({
  attempt,
  baseDelay = 1000,
  maxDelay = 64_000,
  jitterPercentage = 0.2,
}: Backoff): number {
  const delay = Math.min(baseDelay * 2 ** Math.max(attempt, 0), maxDelay);
  return delay + (2 * Math.random() - 1) * delay * jitterPercentage;
}
