import { useEffect, useRef } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { selectCurrentViewIndex } from '@/state/guidedCookingV2/selectors';
import type { PagingCarouselHandle } from '@/ui/shared/carousel/PagingCarousel';

/**
 * Returns props for a `PagingCarousel` of the recipe's steps. The carousel opens each step that the recipe reaches, and
 * the user can swipe to read ahead.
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
    /**
     * Stores the page that the user has swiped to. A page that the recipe itself has opened isn't stored, since the
     * recipe may have advanced again.
     */
    onSnap(index: number) {
      if (index !== startIndex) setViewIndex({ index });
    },
  };
}
