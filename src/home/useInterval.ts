import { useEffect } from 'react';
import { useStableCallback } from '@/ui/shared/useStableCallback';

/** Calls the latest callback every `delayMs`. Stopped while `delayMs` is null. */
export function useInterval(callback: () => void, delayMs: number | null): void {
  const tick = useStableCallback(callback);
  useEffect(() => {
    if (delayMs === null) return;
    const timer = setInterval(tick, delayMs);
    return () => clearInterval(timer);
  }, [tick, delayMs]);
}
