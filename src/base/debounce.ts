/** For searches while somebody types: quick enough to follow, and still no request per letter. */
export const SEARCH_DEBOUNCE_TIMEOUT = 200;
export const SEARCH_DEBOUNCE_MAX_WAIT = 500;

interface Limits {
  /** How long (ms) a burst must rest before its latest call counts. */
  wait: number;
  /** How long (ms) a burst may go without one that counts. */
  maxWait: number;
}

/** Of a burst of calls the first counts at once, and then the latest: after the burst, and now and then in a long one. */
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
