import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';

/**
 * Opens the next step automatically once this one is done. The delay gives the user time to read the result. `choose`
 * is called before the delay and returns the function that opens the step. Nothing opens if the user leaves the screen
 * meanwhile.
 */
export function useAutoAdvance(isDone: boolean, delayMs: number, choose: () => () => void): void {
  const isFocused = useIsFocused();
  const chooseNow = useEffectEvent(choose);
  useEffect(() => {
    if (!isDone || !isFocused) return;
    const timer = setTimeout(chooseNow(), delayMs);
    return () => clearTimeout(timer);
  }, [isDone, isFocused, delayMs]);
}
