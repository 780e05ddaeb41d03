import { useSyncExternalStore } from 'react';
import { timeAgo } from '@/i18n/timeAgo';
import { onAppStateChange } from '@/platform/appState';

const MINUTE_MS = 60_000;

function subscribe(onChange: () => void): () => void {
  const timer = setInterval(onChange, MINUTE_MS);
  // Also update when the app is opened, because a sleeping phone runs no timers.
  const stop = onAppStateChange(onChange);
  return () => {
    clearInterval(timer);
    stop();
  };
}

/** Returns how long ago a time was, as a text like "5 minutes ago". The text is updated while it is visible. */
export function useTimeAgo(time: string): string {
  const read = () => timeAgo(time, Date.now());
  return useSyncExternalStore(subscribe, read, read);
}
