import { onAppStateChange } from '@/platform/appState';
import { storage } from '@/platform/keyValue';

const keepers = new Set<() => void>();
let isEnding = false;

/** For code that starts the app anew as it comes back: nobody has seen yet where the tap led that opened it. */
export function leaveTapToNextStart(): void {
  isEnding = true;
  for (const keep of keepers) keep();
}

/** Remembers what was tapped to come back to the app, for a new start at that moment. What it is must survive as JSON. */
export function createReturnTap<Tap>(storageKey: string) {
  const stored = storage.getString(storageKey);
  if (stored) storage.remove(storageKey);
  let left: Tap | undefined = stored && JSON.parse(stored);
  let latest: Tap | undefined;
  const keep = () => {
    if (latest) storage.set(storageKey, JSON.stringify(latest));
  };
  keepers.add(keep);
  onAppStateChange((state) => {
    if (state !== 'background') return;
    latest = undefined;
    left = undefined;
  });
  return {
    /** What the last start had no time to follow. */
    getLeft: (): Tap | undefined => left,
    note(tap: Tap): void {
      latest = tap;
      // Phones report a tap shortly before the return or after it.
      if (isEnding) keep();
    },
  };
}
