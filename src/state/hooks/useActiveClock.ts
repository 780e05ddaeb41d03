import { useEffect } from 'react';
import { useClock } from './useClock';

/** The time in ms, renewed every second while `isActive`; nothing otherwise. */
export function useActiveClock(isActive: unknown): number | undefined {
  const { timestamp, startClock, stopClock } = useClock();
  const isOn = Boolean(isActive);
  useEffect(() => {
    if (isOn) startClock();
    else stopClock();
  }, [isOn, startClock, stopClock]);
  return timestamp;
}
