import { useSyncExternalStore } from 'react';
import { timeAgo } from '@/i18n/timeAgo';
import { onAppStateChange } from '@/platform/appState';

const MINUTE_MS = 60_000;

function subscribe(onChange: () => void): () => void {
  const timer = setInterval(onChange, MINUTE_MS);
  // A phone that sleeps runs no timers.
  const stop = onAppStateChange(onChange);
  return () => {
    clearInterval(timer);
    stop();
  };
}

/** How long ago something was, in words that move on while they are seen. */
export function useTimeAgo(time: string): string {
  const read = () => timeAgo(time, Date.now());
  return useSyncExternalStore(subscribe, read, read);
}
