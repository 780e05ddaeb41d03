let write: () => void = () => undefined;

/**
 * Sets the function that writes all pending changes. The store calls this, because this folder may not import the
 * store.
 */
export function provideStateWriter(flush: () => void): void {
  write = flush;
}

/**
 * Saves the state immediately instead of within a second or two. Use it for data that would be lost permanently if the
 * app closed before that.
 */
export const saveStateNow = (): void => write();
