import { useSyncExternalStore } from 'react';
import { AccessibilityInfo } from 'react-native';

let isReduced = false;
let isWatching = false;
const listeners = new Set<() => void>();

const set = (next: boolean) => {
  isReduced = next;
  for (const listener of listeners) listener();
};

/**
 * Subscribes to the user's preference once for all views, because the library's version for browsers confuses several
 * subscriptions.
 */
function watch() {
  if (isWatching) return;
  isWatching = true;
  AccessibilityInfo.isReduceMotionEnabled().then(set, () => undefined);
  AccessibilityInfo.addEventListener('reduceMotionChanged', set);
}

const subscribe = (listener: () => void) => {
  watch();
  listeners.add(listener);
  return () => void listeners.delete(listener);
};

/** Whether the user prefers reduced motion. For animations that start now; views can use `useReduceMotion`. */
export function isMotionReduced(): boolean {
  watch();
  return isReduced;
}

/** Whether the user prefers reduced motion. The view renders again when this changes. */
export const useReduceMotion = (): boolean => useSyncExternalStore(subscribe, () => isReduced);
