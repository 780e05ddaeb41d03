let write: () => void = () => undefined;

/** Hands over how everything that is still to be stored is written. */
export function provideWriting(flush: () => void): void {
  write = flush;
}

/**
 * Stores what the state holds now, and not a second later: for what nobody could find out any more when the phone went out in
 * between.
 */
export const storeAtOnce = (): void => write();
