import { useLayoutEffect } from 'react';
import { useClock } from './useClock';

/** The time in ms, renewed every second while `isActive`; nothing otherwise. */
export function useActiveClock(isActive: unknown): number | undefined {
  const { timestamp, startClock, stopClock } = useClock();
  const isOn = Boolean(isActive);
  // Ahead of the first picture, which would show the time of the last report for a moment.
  useLayoutEffect(() => {
    if (isOn) startClock();
    else stopClock();
  }, [isOn, startClock, stopClock]);
  return timestamp;
}
