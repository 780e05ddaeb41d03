import { monotonicClock } from '@/platform/monotonicClock';

/** Number of server errors in a row after which the whole cloud is probably failing. */
const OUTAGE_ERROR_COUNT = 4;
/** Time without server errors after which they are counted from 1 again, in ms. */
const QUIET_MS = 60_000;

const TOO_MANY_REQUESTS = 429;

/** Whether a response's status means that the service failed or is overloaded. */
export const isServerFailure = (status: number): boolean => status >= 500 || status === TOO_MANY_REQUESTS;

let errorCount = 0;
let lastErrorAt = Number.NEGATIVE_INFINITY;
const successListeners = new Set<() => void>();

/**
 * Recent server errors from all services since the last successful response. While the whole cloud is failing, phones
 * must send fewer requests, or it won't recover.
 */
export const serverErrors = {
  get count(): number {
    return errorCount;
  },

  get isCloudFailing(): boolean {
    return errorCount >= OUTAGE_ERROR_COUNT;
  },

  /** When the latest server error arrived, in ms of the monotonic clock. */
  get lastAt(): number {
    return lastErrorAt;
  },

  add(): void {
    const now = monotonicClock.now();
    errorCount = now - lastErrorAt < QUIET_MS ? errorCount + 1 : 1;
    lastErrorAt = now;
  },

  reset(): void {
    errorCount = 0;
    for (const listener of successListeners) listener();
  },

  /** Calls the listener after each successful response. Returns a function that stops this. */
  onSuccess(listener: () => void): () => void {
    successListeners.add(listener);
    return () => void successListeners.delete(listener);
  },
};
