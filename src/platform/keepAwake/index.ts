import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

/**
 * Returns a function that keeps the screen on for one part of the app, independently of the other parts. The wake lock
 * is released before each new request, because a browser never releases one that was requested twice.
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
