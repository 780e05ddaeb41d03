/** Longest wait for an idle moment. A busy app may never be idle, but tasks such as closing a drawer must still run. */
const LONGEST_WAIT_MS = 300;

/** Runs the task when the app is idle, or after a short time anyway. Returns a function that cancels the task. */
export function whenIdle(task: () => void): () => void {
  // Safari doesn't support idle callbacks, so use a short timer there.
  if (typeof requestIdleCallback === 'undefined') {
    const timer = setTimeout(task, 1);
    return () => clearTimeout(timer);
  }
  const handle = requestIdleCallback(task, { timeout: LONGEST_WAIT_MS });
  return () => cancelIdleCallback(handle);
}
