import { NetworkStatus } from '@apollo/client';
import { useEffect, useState } from 'react';
import { useAppRating } from '@/state/hooks/useAppRating';

/** The feed is looked at first. */
const DELAY_MS = 2000;

/** Once the feed has come from the cloud is a moment to ask for a review. */
export function useReviewPrompt(networkStatus: NetworkStatus): void {
  const { handleAppRating } = useAppRating();
  const [last, setLast] = useState(networkStatus);
  // It stays so: the next page is soon on its way, and must not put the question off.
  const [hasCome, setHasCome] = useState(false);
  if (last !== networkStatus) {
    setLast(networkStatus);
    if (last === NetworkStatus.loading && networkStatus === NetworkStatus.ready) setHasCome(true);
  }
  useEffect(() => {
    if (!hasCome) return;
    const timer = setTimeout(handleAppRating, DELAY_MS);
    return () => clearTimeout(timer);
  }, [hasCome, handleAppRating]);
}
