import { useIsFocused } from '@react-navigation/native';
import { useEffect } from 'react';
import type { createKeepAwake } from '@/platform/keepAwake';

/** Keeps the phone's display on while this screen is the one that shows, and `isNeeded`. */
export function useAwake(keepAwake: ReturnType<typeof createKeepAwake>, isNeeded = true): void {
  const isAwake = useIsFocused() && isNeeded;
  useEffect(() => {
    if (!isAwake) return;
    keepAwake(true);
    return () => keepAwake(false);
  }, [keepAwake, isAwake]);
}
