import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

/**
 * Lets one part of the app keep the screen on, whatever the others want. A browser forgets a lock that is taken twice
 * and never lets go of it: each is released before the next.
 */
export function createKeepAwake(tag: string): (isAwake: boolean) => void {
  let last: Promise<void> = Promise.resolve();

  async function set(isAwake: boolean, previous: Promise<void>): Promise<void> {
    await previous;
    await deactivateKeepAwake(tag).catch(() => undefined);
    if (isAwake) await activateKeepAwakeAsync(tag).catch(() => undefined);
  }
  return (isAwake) => {
    last = set(isAwake, last);
  };
}
