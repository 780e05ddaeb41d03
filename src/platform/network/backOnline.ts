import { onNetworkChange } from './index';

const listeners = new Set<() => void>();
let stop: (() => void) | undefined;
let wasReachable: boolean | null = null;

function watch(): () => void {
  wasReachable = null;
  return onNetworkChange(({ isInternetReachable }) => {
    const isBackOnline = wasReachable === false && isInternetReachable !== false;
    wasReachable = isInternetReachable;
    if (isBackOnline) for (const listener of [...listeners]) listener();
  });
}

/**
 * Calls the listener whenever the internet connection returns after it was lost. Returns a function that stops
 * listening.
 */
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

/** Whether the phone is offline. Only up to date while `onBackOnline` has listeners. */
export const isOffline = (): boolean => wasReachable === false;
