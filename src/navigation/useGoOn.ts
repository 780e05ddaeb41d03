import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';

/**
 * Leads on from a screen by itself, once what it waited for is there. A person whom a notification has led to another page meanwhile
 * stays there, and is led on when they come back.
 */
export function useGoOn(isDue: boolean, go: () => void): void {
  const isNow = useIsFocused() && isDue;
  const goOn = useEffectEvent(go);
  useEffect(() => {
    if (isNow) goOn();
  }, [isNow]);
}
