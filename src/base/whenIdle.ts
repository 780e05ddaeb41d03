/** A busy app is never idle, and a drawer must close all the same. */
const LONGEST_WAIT_MS = 300;

/** Runs the task once nothing more urgent is waiting, or after a moment anyway. Returns how to call it off. */
export function whenIdle(task: () => void): () => void {
  // Safari has no idle callbacks.
  if (typeof requestIdleCallback === 'undefined') {
    const timer = setTimeout(task, 1);
    return () => clearTimeout(timer);
  }
  const handle = requestIdleCallback(task, { timeout: LONGEST_WAIT_MS });
  return () => cancelIdleCallback(handle);
}
