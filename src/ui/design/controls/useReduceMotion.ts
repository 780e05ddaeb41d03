import { useSyncExternalStore } from 'react';
import { AccessibilityInfo } from 'react-native';

let isReduced = false;
let isWatching = false;
const listeners = new Set<() => void>();

const set = (next: boolean) => {
  isReduced = next;
  for (const listener of listeners) listener();
};

/** One subscription serves all views and stays: the browser's side mixes up several. */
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

/** For what begins to move now. */
export function isMotionReduced(): boolean {
  watch();
  return isReduced;
}

/** Whether the user asked the phone for less motion. */
export const useReduceMotion = (): boolean => useSyncExternalStore(subscribe, () => isReduced);
