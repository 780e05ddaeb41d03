import { useEffect } from 'react';
import { useStable } from '@/ui/shared/useStable';

/** Calls the latest callback again and again; never while `delayMs` is null. */
export function useInterval(callback: () => void, delayMs: number | null): void {
  const tick = useStable(callback);
  useEffect(() => {
    if (delayMs === null) return;
    const timer = setInterval(tick, delayMs);
    return () => clearInterval(timer);
  }, [tick, delayMs]);
}
