import { useSyncExternalStore } from 'react';
import { dayOf } from '@/base/time/days';
import { onAppStateChange } from '@/platform/appState';

const getToday = () => dayOf(Date.now());

function subscribe(onChange: () => void): () => void {
  const midnight = new Date();
  midnight.setHours(24, 0, 0, 0);
  let timer = setTimeout(function turn() {
    onChange();
    midnight.setDate(midnight.getDate() + 1);
    timer = setTimeout(turn, midnight.getTime() - Date.now());
  }, midnight.getTime() - Date.now());
  // A phone that sleeps runs no timers.
  const stop = onAppStateChange(onChange);
  return () => {
    clearTimeout(timer);
    stop();
  };
}

/** The day in the phone's calendar. A view that says "today" is drawn anew when that is another day. */
export const useToday = (): number => useSyncExternalStore(subscribe, getToday, getToday);
