import { useIsFocused } from '@react-navigation/native';
import { useEffect } from 'react';
import type { createKeepAwake } from '@/platform/keepAwake';

/** Keeps the display on while this screen is the current one and `isNeeded` is true. */
export function useKeepAwake(keepAwake: ReturnType<typeof createKeepAwake>, isNeeded = true): void {
  const isAwake = useIsFocused() && isNeeded;
  useEffect(() => {
    if (!isAwake) return;
    keepAwake(true);
    return () => keepAwake(false);
  }, [keepAwake, isAwake]);
}
