/*
 * Controls the native splash screen through Expo, and counts the app as usable as soon as `hide`
 * is called.
 */
import { hideAsync, preventAutoHideAsync } from 'expo-splash-screen';
import type { Splash } from './types';

let resolve = () => {};
const hidden = new Promise<void>((resolvePromise) => {
  resolve = resolvePromise;
});

export const splash: Splash = {
  shownAt: Date.now(),
  keepVisible: () => void preventAutoHideAsync(),
  hide() {
    hideAsync();
    resolve();
  },
  hidden,
  markUsable() {},
  usable: hidden,
};
