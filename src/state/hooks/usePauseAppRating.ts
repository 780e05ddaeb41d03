/*
 * Sets a rating flag once the app is idle, and clears it when the view is no longer busy or
 * unmounts.
 */
import { useEffect } from 'react';
import { whenIdle } from '@/base/whenIdle';
import { useSliceActions } from '@/state/access/hooks';

/** Prevents the review prompt while the view is busy. */
export function usePauseAppRating(isBusy = true): void {
  const { setShouldIgnoreRating } = useSliceActions('AppRating');
  useEffect(() => {
    if (!isBusy) return;
    const cancel = whenIdle(() => setShouldIgnoreRating(true));
    return () => {
      // Cancel first, or a late idle callback could set the flag again after this cleanup.
      cancel();
      setShouldIgnoreRating(false);
    };
  }, [isBusy, setShouldIgnoreRating]);
}
