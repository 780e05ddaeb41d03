import { useSyncExternalStore } from 'react';
import { getDayNumber } from '@/base/time/days';
import { onAppStateChange } from '@/platform/appState';

const getToday = () => getDayNumber(Date.now());

function subscribe(onChange: () => void): () => void {
  const midnight = new Date();
  midnight.setHours(24, 0, 0, 0);
  let timer = setTimeout(function turn() {
    onChange();
    midnight.setDate(midnight.getDate() + 1);
    timer = setTimeout(turn, midnight.getTime() - Date.now());
  }, midnight.getTime() - Date.now());
  // Also update when the app is opened, because a sleeping phone runs no timers.
  const stop = onAppStateChange(onChange);
  return () => {
    clearTimeout(timer);
    stop();
  };
}

/**
 * Returns the number of the current day in the phone's time zone. Views that show "today" render again when the day
 * changes.
 */
export const useToday = (): number => useSyncExternalStore(subscribe, getToday, getToday);
