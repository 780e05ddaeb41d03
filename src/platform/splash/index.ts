import { hideAsync, preventAutoHideAsync } from 'expo-splash-screen';
import type { Splash } from './types';

let resolve = () => {};
const hidden = new Promise<void>((settle) => {
  resolve = settle;
});

export const splash: Splash = {
  shownAt: Date.now(),
  hold: () => void preventAutoHideAsync(),
  hide() {
    hideAsync();
    resolve();
  },
  hidden,
  letUse() {},
  usable: hidden,
};
