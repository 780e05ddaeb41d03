import { NetworkStatus } from '@apollo/client';
import { useEffect, useState } from 'react';
import { useAppRating } from '@/state/hooks/useAppRating';

/** Delay before the app asks for a review, so that the user can look at the feed first. */
const DELAY_MS = 2000;

/** Asks for a review of the app shortly after the feed has loaded from the cloud. */
export function useReviewPrompt(networkStatus: NetworkStatus): void {
  const { handleAppRating } = useAppRating();
  const [last, setLast] = useState(networkStatus);
  // Whether the feed has loaded. Stays true while further pages load, so that they don't delay the question.
  const [hasLoaded, setHasLoaded] = useState(false);
  if (last !== networkStatus) {
    setLast(networkStatus);
    if (last === NetworkStatus.loading && networkStatus === NetworkStatus.ready) setHasLoaded(true);
  }
  useEffect(() => {
    if (!hasLoaded) return;
    const timer = setTimeout(handleAppRating, DELAY_MS);
    return () => clearTimeout(timer);
  }, [hasLoaded, handleAppRating]);
}
