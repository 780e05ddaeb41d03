import { onAppStateChange } from '@/platform/appState';
import { storage } from '@/platform/keyValue';

const storeFunctions = new Set<() => void>();
let isEnding = false;

/**
 * Keeps the tap that opened the app, so that it is followed after a restart. Called if the app restarts at the moment
 * when it returns from the background.
 */
export function keepTapForRestart(): void {
  isEnding = true;
  for (const storeTap of storeFunctions) storeTap();
}

/**
 * Remembers the tap on a notification that brought the app back, in case the app restarts at that moment. The tap is
 * stored as JSON.
 */
export function createRestartTapStore<Tap>(storageKey: string) {
  const stored = storage.getString(storageKey);
  if (stored) storage.remove(storageKey);
  let left: Tap | undefined = stored && JSON.parse(stored);
  let latest: Tap | undefined;
  const storeTap = () => {
    if (latest) storage.set(storageKey, JSON.stringify(latest));
  };
  storeFunctions.add(storeTap);
  onAppStateChange((state) => {
    if (state !== 'background') return;
    latest = undefined;
    left = undefined;
  });
  return {
    /** Returns the tap that the app had no time to follow before its restart. Undefined if there is none. */
    getPending: (): Tap | undefined => left,
    remember(tap: Tap): void {
      latest = tap;
      // If the restart has already begun, store the tap now. Phones report a tap shortly before or after the app's
      // return.
      if (isEnding) storeTap();
    },
  };
}
