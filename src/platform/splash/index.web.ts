import { useSyncExternalStore } from 'react';
import { isNewHere } from './isNewHere';
import type { Splash } from './types';

let resolve = () => {};
const hidden = new Promise<void>((settle) => {
  resolve = settle;
});
let isShown = true;

let settleUsable = () => {};
const usable = new Promise<void>((settle) => {
  settleUsable = settle;
});
/** When a link has led away from the first screen before it could be used. */
const LIMIT_MS = 5000;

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
    // Only a person who is new here is shown a first screen with something to press. Others are led on at once.
    if (isNewHere) setTimeout(settleUsable, LIMIT_MS);
    else settleUsable();
  },
  hidden,
  letUse: () => settleUsable(),
  usable,
};
