import { NetworkStatus } from '@apollo/client';
import { useEffect, useRef } from 'react';
import { useAppRating } from '@/state/hooks/useAppRating';

/** The feed is looked at first. */
const DELAY_MS = 2000;

/** Once the feed has come from the cloud is a moment to ask for a review. */
export function useReviewPrompt(networkStatus: NetworkStatus): void {
  const { handleAppRating } = useAppRating();
  const before = useRef(networkStatus);
  useEffect(() => {
    const wasFirst = before.current === NetworkStatus.loading;
    before.current = networkStatus;
    if (!wasFirst || networkStatus !== NetworkStatus.ready) return;
    const timer = setTimeout(handleAppRating, DELAY_MS);
    return () => clearTimeout(timer);
  }, [networkStatus, handleAppRating]);
}
