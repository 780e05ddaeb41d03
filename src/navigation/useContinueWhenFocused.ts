import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';

/**
 * Calls `go` as soon as `isDue` is true and this screen is the current one. If the user is on another page, for example
 * after a notification, the call waits until they return.
 */
export function useContinueWhenFocused(isDue: boolean, go: () => void): void {
  const isNow = useIsFocused() && isDue;
  const continueFlow = useEffectEvent(go);
  useEffect(() => {
    if (isNow) continueFlow();
  }, [isNow]);
}
