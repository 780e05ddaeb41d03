import { useLayoutEffect } from 'react';
import { useClock } from './useClock';

/** The current time in ms, updated every second while `isActive`. Otherwise undefined. */
export function useActiveClock(isActive: unknown): number | undefined {
  const { timestamp, startClock, stopClock } = useClock();
  const isOn = Boolean(isActive);
  // Start before the first paint. Otherwise the view would briefly show the time of the last report.
  useLayoutEffect(() => {
    if (isOn) startClock();
    else stopClock();
  }, [isOn, startClock, stopClock]);
  return timestamp;
}
