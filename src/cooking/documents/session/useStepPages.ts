import { useEffect, useRef } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { selectCurrentViewIndex } from '@/state/guidedCookingV2/selectors';
import type { PagingCarouselHandle } from '@/ui/shared/carousel/PagingCarousel';

/**
 * For a `PagingCarousel` of the recipe's steps: it shows the page that the recipe is at, and a person who swipes can read on.
 */
export function useStepPages() {
  const { setViewIndex } = useSliceActions('GuidedCookingV2');
  const ref = useRef<PagingCarouselHandle>(null);
  const startIndex = useAppSelector(selectCurrentViewIndex);
  useEffect(() => {
    if (ref.current?.getCurrentIndex() !== startIndex) ref.current?.scrollTo(startIndex);
  }, [startIndex]);
  return {
    ref,
    startIndex,
    /** Where the recipe has sent it, it may have gone on meanwhile. */
    onSnap(index: number) {
      if (index !== startIndex) setViewIndex({ index });
    },
  };
}
