import { systemLog } from '@/base/log';
import { onAppStateChange } from '@/platform/appState';
import { storage } from '@/platform/keyValue';
import { createRestartTapStore } from '@/platform/restart/restartTap';

interface Source<Tap> {
  /** Key under which the latest taps are stored. */
  storageKey: string;
  getId(tap: Tap): string;
  /**
   * Returns the taps that the library remembers, including those handled long ago. The tap that is most likely to have
   * started the app comes first.
   */
  recall(): Promise<readonly (Tap | null | undefined)[]>;
  listen(listener: (tap: Tap) => void): () => void;
}

const SEPARATOR = '\n';
/** Maximum number of stored taps. The libraries return at most two. */
const REMEMBERED = 8;

/**
 * Reports each tap on a notification once: to the listeners, or to `getLaunch` if there are none. Android may close the
 * app's screens while its code keeps running. The next tap then opens new screens, but the library may still return an
 * older tap.
 */
export function createTapEvents<Tap>({ storageKey, getId, recall, listen }: Source<Tap>) {
  // Ids of the taps that were already reported. They are stored, because the libraries still return old taps after the
  // app has restarted. Android also reports the last tap again if the user reopens the app from the list of recent
  // apps.
  const followed = new Set(storage.getString(storageKey)?.split(SEPARATOR));
  const returnTap = createRestartTapStore<Tap>(`${storageKey}/left`);
  const listeners = new Set<(tap: Tap) => void>();
  let launch: Promise<Tap | undefined> | undefined;
  let stopListening: (() => void) | undefined;

  // Forget the tap that opened the app when the app goes to the background. The system may close the screens there, and
  // something else may open them next.
  onAppStateChange((state) => {
    if (state === 'background') launch = undefined;
  });

  function markFollowed(tap: Tap): void {
    returnTap.remember(tap);
    followed.add(getId(tap));
    storage.set(storageKey, [...followed].slice(-REMEMBERED).join(SEPARATOR));
  }

  async function findLaunchTap(): Promise<Tap | undefined> {
    const left = returnTap.getPending();
    if (left) return left;
    const taps = await recall();
    const tap = taps.find((known) => known && !followed.has(getId(known)));
    if (!tap) return undefined;
    markFollowed(tap);
    return tap;
  }

  async function reportTap(tap: Tap): Promise<void> {
    // Wait until the tap that started the app is known, because the library may report the same tap here.
    await launch?.catch(() => {});
    if (followed.has(getId(tap)) || listeners.size === 0) return;
    markFollowed(tap);
    for (const listener of [...listeners]) {
      try {
        listener(tap);
      } catch (error) {
        // Continue, so that the other listeners are still called.
        systemLog.error('Failed to handle a tap on a notification:', error);
      }
    }
  }

  return {
    /** Returns the tap that opened the screens. All callers get the same tap. */
    getLaunch(): Promise<Tap | undefined> {
      launch ??= findLaunchTap();
      return launch;
    },
    onTap(listener: (tap: Tap) => void): () => void {
      const own = (tap: Tap) => listener(tap);
      listeners.add(own);
      stopListening ??= listen(reportTap);
      return () => {
        listeners.delete(own);
        if (listeners.size > 0) return;
        stopListening?.();
        stopListening = undefined;
      };
    },
  };
}
