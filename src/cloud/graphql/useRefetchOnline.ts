import { useEffect, useEffectEvent } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { isInternetReachableSelector } from '@/state/network/selectors';

/** What could not be asked while the internet was away is asked when it is back. */
export function useRefetchOnline(hasFailed: boolean, refetch: () => Promise<unknown>): void {
  const isOnline = useAppSelector(isInternetReachableSelector) === true;
  const repeat = useEffectEvent(() => {
    if (hasFailed) refetch().catch(() => undefined);
  });
  useEffect(() => {
    if (isOnline) repeat();
  }, [isOnline]);
}
