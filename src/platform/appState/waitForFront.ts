import { getAppState, onAppStateChange } from './index';

/** Resolves once somebody sees the app. */
export function waitForFront(): Promise<void> {
  return new Promise((resolve) => {
    if (getAppState() === 'active') return resolve();
    const stop = onAppStateChange((state) => {
      if (state !== 'active') return;
      stop();
      resolve();
    });
  });
}
