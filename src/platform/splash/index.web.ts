import { useSyncExternalStore } from 'react';
import { isFirstVisit } from './isFirstVisit';
import type { Splash } from './types';

let resolve = () => {};
const hidden = new Promise<void>((resolvePromise) => {
  resolve = resolvePromise;
});
let isShown = true;

let resolveUsable = () => {};
const usable = new Promise<void>((resolvePromise) => {
  resolveUsable = resolvePromise;
});
/**
 * Time limit in ms for `usable`. It is needed if a link replaces the first screen before the user could press anything
 * there.
 */
const LIMIT_MS = 5000;

const subscribe = (listener: () => void) => {
  hidden.then(listener);
  return () => {};
};

/** Whether the app's root view must render a splash screen. Browsers have none of their own. */
export const useIsSplashShown = (): boolean => useSyncExternalStore(subscribe, () => isShown);

export const splash: Splash = {
  shownAt: Date.now(),
  keepVisible() {},
  hide() {
    isShown = false;
    resolve();
    // Only new users see a first screen on which they must press something. For all others, `usable` resolves
    // immediately.
    if (isFirstVisit) setTimeout(resolveUsable, LIMIT_MS);
    else resolveUsable();
  },
  hidden,
  markUsable: () => resolveUsable(),
  usable,
};
