function createTracker() {
  const running = new Set<Promise<void>>();
  return {
    isRunning: () => running.size > 0,
    /** Settles when all that run now have ended. */
    ended: () => Promise.all(running),
    /** Answers how to say that it has ended. */
    begin(): () => void {
      let settle: (() => void) | undefined;
      const run = new Promise<void>((resolve) => {
        settle = resolve;
      });
      running.add(run);
      return () => {
        running.delete(run);
        settle?.();
      };
    },
  };
}

/** What is under way now. The stored request states can't tell: they may be left over from an earlier run of the app. */
export const signIns = createTracker();
export const signOuts = createTracker();
/** Forgetting what the last user's queries brought. It ends every query that is under way, a new user's too. */
export const queryResets = createTracker();
