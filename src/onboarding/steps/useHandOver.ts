import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';

/**
 * Goes on by itself when a step is done and people have read so. `choose` says where, by what holds then. A person who has left
 * the screen meanwhile is led nowhere.
 */
export function useHandOver(isDone: boolean, delayMs: number, choose: () => () => void): void {
  const isFocused = useIsFocused();
  const chooseNow = useEffectEvent(choose);
  useEffect(() => {
    if (!isDone || !isFocused) return;
    const timer = setTimeout(chooseNow(), delayMs);
    return () => clearTimeout(timer);
  }, [isDone, isFocused, delayMs]);
}
