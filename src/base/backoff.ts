interface Backoff {
  /** Counted from 0. */
  attempt: number;
  baseDelay?: number;
  maxDelay?: number;
  jitterPercentage?: number;
}

/** Milliseconds to wait before an attempt: doubled each time up to the cap, and spread so that apps don't call in step. */
export function getBackoffDelay({
  attempt,
  baseDelay = 1000,
  maxDelay = 64_000,
  jitterPercentage = 0.2,
}: Backoff): number {
  const delay = Math.min(baseDelay * 2 ** Math.max(attempt, 0), maxDelay);
  return delay + (2 * Math.random() - 1) * delay * jitterPercentage;
}
