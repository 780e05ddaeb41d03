import { useSyncExternalStore } from 'react';
import type { Splash } from './types';

let resolve = () => {};
const hidden = new Promise<void>((settle) => {
  resolve = settle;
});
let isShown = true;

const subscribe = (listener: () => void) => {
  hidden.then(listener);
  return () => {};
};

/** A browser has no splash screen of its own, so the root view draws one while this is true. */
export const useSplash = (): boolean => useSyncExternalStore(subscribe, () => isShown);

export const splash: Splash = {
  shownAt: Date.now(),
  hold() {},
  hide() {
    isShown = false;
    resolve();
  },
  hidden,
};
