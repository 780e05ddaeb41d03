import { useEffect } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { isReachableSelector } from '@/state/device/reachability';

interface Options {
  deviceId: string;
  /** Delay before the search, in ms. */
  delay: number;
  isEnabled?: boolean;
  /** Starts the search. Pass a stable function: a new one restarts the search. */
  begin: () => void;
}

/** Lets an oven search for probes while a screen needs them. The screen must end the search itself. */
export function useProbeSearch({ deviceId, delay, isEnabled = true, begin }: Options): void {
  // Search again after a disconnection: the oven has forgotten the request.
  const isReachable = useAppSelector((state) => isReachableSelector(state, { deviceId }));
  const isReady = isEnabled && isReachable;
  useEffect(() => {
    if (!isReady) return;
    const timer = setTimeout(begin, delay);
    return () => clearTimeout(timer);
  }, [isReady, delay, begin]);
}
