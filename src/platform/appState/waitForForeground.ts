import { getAppState, onAppStateChange } from './index';

export function waitForForeground(): Promise<void> {
  return new Promise((resolve) => {
    if (getAppState() === 'active') return resolve();
    const stop = onAppStateChange((state) => {
      if (state !== 'active') return;
      stop();
      resolve();
    });
  });
}
