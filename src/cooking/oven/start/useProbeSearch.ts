import { useEffect } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { isReachableSelector } from '@/state/device/reachability';

interface Options {
  deviceId: string;
  /** In ms. */
  delay: number;
  isDue?: boolean;
  /** Asks the oven; another function asks anew. */
  begin: () => void;
}

/** Has an oven look for probes while a screen wants them. The screen ends the search, each in its own way. */
export function useProbeSearch({ deviceId, delay, isDue = true, begin }: Options): void {
  // An oven that was away has forgotten that it was asked.
  const isReachable = useAppSelector((state) => isReachableSelector(state, { deviceId }));
  const isReady = isDue && isReachable;
  useEffect(() => {
    if (!isReady) return;
    const timer = setTimeout(begin, delay);
    return () => clearTimeout(timer);
  }, [isReady, delay, begin]);
}
