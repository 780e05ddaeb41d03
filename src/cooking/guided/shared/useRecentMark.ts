import { useEffect, useState } from 'react';
import { CAROUSEL_NEXT_STEP_DELAY } from '@/state/guidedCooking/model';
import { lastMarkedCompleteSelector } from '@/state/guidedCooking/selectors';
import { useForegroundStep, useStepSelector } from './useForegroundStep';

/** For a moment after a step was done the page is on its way to the next one. */
export function useRecentMark(snapCarouselLoading: boolean): boolean {
  const lastMarked = useStepSelector(lastMarkedCompleteSelector);
  const { index } = useForegroundStep();
  const [now, setNow] = useState(() => Date.now());
  const isRecent = lastMarked !== undefined && index > 0 && now < lastMarked + CAROUSEL_NEXT_STEP_DELAY;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each mark begins anew
  useEffect(() => {
    setNow(Date.now());
    // However long the way takes on a slow phone, nobody is asked to come back meanwhile.
    if (snapCarouselLoading) return;
    const timer = setTimeout(() => setNow(Date.now()), CAROUSEL_NEXT_STEP_DELAY);
    return () => clearTimeout(timer);
  }, [lastMarked, index, snapCarouselLoading]);
  return lastMarked === undefined ? snapCarouselLoading : isRecent;
}
