import { onNetworkChange } from './index';

const listeners = new Set<() => void>();
let stop: (() => void) | undefined;
let wasReachable: boolean | null = null;

function watch(): () => void {
  wasReachable = null;
  return onNetworkChange(({ isInternetReachable }) => {
    const isBack = wasReachable === false && isInternetReachable !== false;
    wasReachable = isInternetReachable;
    if (isBack) for (const listener of [...listeners]) listener();
  });
}

/** Calls back whenever the internet is there again after it was gone. Answers how to stop. */
export function onBackOnline(listener: () => void): () => void {
  listeners.add(listener);
  stop ??= watch();
  return () => {
    listeners.delete(listener);
    if (listeners.size > 0) return;
    stop?.();
    stop = undefined;
  };
}

/** Whether the internet is gone, for those who listen for its return. */
export const isOffline = (): boolean => wasReachable === false;
