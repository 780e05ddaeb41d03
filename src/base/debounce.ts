/**
 * Limits in ms for searching while the user types. The user gets results quickly, but not every letter causes a
 * request.
 */
export const SEARCH_DEBOUNCE_TIMEOUT = 200;
export const SEARCH_DEBOUNCE_MAX_WAIT = 500;

interface Limits {
  /** Pause in ms that ends a burst of calls. */
  wait: number;
  /** Longest time in ms between two runs during a burst. */
  maxWait: number;
}

/**
 * Returns a debounced version of `call`. The first call of a burst runs immediately. The latest one runs after the
 * burst, and at regular intervals during a long burst.
 */
export function debounce<Args extends unknown[]>(
  call: (...args: Args) => void,
  { wait, maxWait }: Limits,
): { (...args: Args): void; cancel(): void } {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let lastCall = Number.NEGATIVE_INFINITY;
  let lastRun = 0;
  const run = (args: Args) => {
    lastRun = Date.now();
    call(...args);
  };
  const debounced = (...args: Args) => {
    const now = Date.now();
    const isFirst = now - lastCall >= wait;
    lastCall = now;
    clearTimeout(timer);
    if (isFirst) run(args);
    else timer = setTimeout(run, Math.min(wait, lastRun + maxWait - now), args);
  };
  return Object.assign(debounced, { cancel: () => clearTimeout(timer) });
}
