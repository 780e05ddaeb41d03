import { useEffect, useState } from 'react';
import { CAROUSEL_NEXT_STEP_DELAY } from '@/state/guidedCooking/model';
import { lastMarkedCompleteSelector } from '@/state/guidedCooking/selectors';
import { useForegroundStep, useStepSelector } from './useForegroundStep';

/** Whether a step was just completed, and the page is still scrolling to the next one. */
export function useIsStepJustCompleted(snapCarouselLoading: boolean): boolean {
  const lastMarked = useStepSelector(lastMarkedCompleteSelector);
  const { index } = useForegroundStep();
  const [now, setNow] = useState(() => Date.now());
  const isRecent = lastMarked !== undefined && index > 0 && now < lastMarked + CAROUSEL_NEXT_STEP_DELAY;
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again for each mark
  useEffect(() => {
    setNow(Date.now());
    // Wait until the page has stopped scrolling. On a slow phone the user would otherwise be asked to go back to the
    // current step.
    if (snapCarouselLoading) return;
    const timer = setTimeout(() => setNow(Date.now()), CAROUSEL_NEXT_STEP_DELAY);
    return () => clearTimeout(timer);
  }, [lastMarked, index, snapCarouselLoading]);
  return lastMarked === undefined ? snapCarouselLoading : isRecent;
}
