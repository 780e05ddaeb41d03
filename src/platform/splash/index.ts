import { hideAsync, preventAutoHideAsync } from 'expo-splash-screen';
import type { Splash } from './types';

let resolve = () => {};
const hidden = new Promise<void>((settle) => {
  resolve = settle;
});

export const splash: Splash = {
  hold: () => void preventAutoHideAsync(),
  hide() {
    hideAsync();
    resolve();
  },
  hidden,
};
