import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';

/** Tries again what has failed when somebody comes back to the screen: the internet may have come back meanwhile. */
export function useRetryOnReturn(hasFailed: boolean, retry: () => void): void {
  const isFocused = useIsFocused();
  const retryFailed = useEffectEvent(() => {
    if (hasFailed) retry();
  });
  useEffect(() => {
    if (isFocused) retryFailed();
  }, [isFocused]);
}
