import { useEffect } from 'react';
import { whenIdle } from '@/base/whenIdle';
import { useSliceActions } from '@/state/access/hooks';

/** Nobody is asked for a review while the view is busy with something else. */
export function useRatingHeld(isBusy = true): void {
  const { setShouldIgnoreRating } = useSliceActions('AppRating');
  useEffect(() => {
    if (!isBusy) return;
    const callOff = whenIdle(() => setShouldIgnoreRating(true));
    return () => {
      callOff();
      setShouldIgnoreRating(false);
    };
  }, [isBusy, setShouldIgnoreRating]);
}
