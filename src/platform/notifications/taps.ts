import { systemLog } from '@/base/log';
import { onAppStateChange } from '@/platform/appState';
import { storage } from '@/platform/keyValue';
import { createReturnTap } from '@/platform/restart/returnTap';

interface Source<Tap> {
  /** Under which the latest taps are remembered. */
  storageKey: string;
  getId(tap: Tap): string;
  /** The taps that the library still knows of, also those that were followed long ago. The likelier start comes first. */
  recall(): Promise<readonly (Tap | null | undefined)[]>;
  listen(listener: (tap: Tap) => void): () => void;
}

const SEPARATOR = '\n';
/** The libraries recall two at the most. */
const REMEMBERED = 8;

/**
 * Tells of each tap on a notification once: to those who listen, or else to the start that follows it. Android may close
 * the app's screen and let the rest run on. The next tap then starts the screens anew, while the library may still
 * answer with an older one.
 */
export function createTaps<Tap>({ storageKey, getId, recall, listen }: Source<Tap>) {
  // The libraries outlive the app's modules, and Android what it was last started with: a person who returns by the list of
  // open apps starts it with that again.
  const followed = new Set(storage.getString(storageKey)?.split(SEPARATOR));
  const returnTap = createReturnTap<Tap>(`${storageKey}/left`);
  const listeners = new Set<(tap: Tap) => void>();
  let launch: Promise<Tap | undefined> | undefined;
  let stopListening: (() => void) | undefined;

  // Screens that start after this were started by something else.
  onAppStateChange((state) => {
    if (state === 'background') launch = undefined;
  });

  function noteFollowed(tap: Tap): void {
    returnTap.note(tap);
    followed.add(getId(tap));
    storage.set(storageKey, [...followed].slice(-REMEMBERED).join(SEPARATOR));
  }

  async function findLaunch(): Promise<Tap | undefined> {
    const left = returnTap.getLeft();
    if (left) return left;
    const taps = await recall();
    const tap = taps.find((known) => known && !followed.has(getId(known)));
    if (!tap) return undefined;
    noteFollowed(tap);
    return tap;
  }

  async function tell(tap: Tap): Promise<void> {
    // The tap that started the app may be reported here as well.
    await launch?.catch(() => {});
    if (followed.has(getId(tap)) || listeners.size === 0) return;
    noteFollowed(tap);
    for (const listener of [...listeners]) {
      try {
        listener(tap);
      } catch (error) {
        // The others hear of it all the same.
        systemLog.error('Tap not handled:', error);
      }
    }
  }

  return {
    /** The tap that started the screens; the same for all of them. */
    getLaunch(): Promise<Tap | undefined> {
      launch ??= findLaunch();
      return launch;
    },
    onTap(listener: (tap: Tap) => void): () => void {
      const own = (tap: Tap) => listener(tap);
      listeners.add(own);
      stopListening ??= listen(tell);
      return () => {
        listeners.delete(own);
        if (listeners.size > 0) return;
        stopListening?.();
        stopListening = undefined;
      };
    },
  };
}
