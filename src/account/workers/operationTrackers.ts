function createTracker() {
  const running = new Set<Promise<void>>();
  return {
    isRunning: () => running.size > 0,
    /** Resolves when all operations that run now have ended. */
    ended: () => Promise.all(running),
    /** Registers an operation. Returns a function that marks it as ended. */
    begin(): () => void {
      let markEnded: (() => void) | undefined;
      const run = new Promise<void>((resolve) => {
        markEnded = resolve;
      });
      running.add(run);
      return () => {
        running.delete(run);
        markEnded?.();
      };
    },
  };
}

/**
 * Sign-ins and sign-outs that are running now. The request states in the store don't show this reliably: they may be
 * left over from an earlier start of the app.
 */
export const signInTracker = createTracker();
export const signOutTracker = createTracker();
/**
 * Running resets of the query cache, which follow each sign-out. A reset also aborts all running queries, even those of
 * the next user.
 */
export const queryResetTracker = createTracker();
