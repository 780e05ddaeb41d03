import { useEffect, useEffectEvent, useLayoutEffect, useMemo, useRef } from 'react';
import { View } from 'react-native';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { UpdateTopLevelKeys as Keys } from '@/state/guidedCooking/model';
import {
  foregroundRecipeIdSelector,
  guidedIdSelector,
  progressIndexSelector,
  recipeStepsSelector,
  snapCarouselUpdateRequestSelector,
} from '@/state/guidedCooking/selectors';
import type { RecipeStep } from '@/state/recipe/types';
import { PagingCarousel, type PagingCarouselHandle } from '@/ui/shared/carousel/PagingCarousel';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import {
  type CarouselPage,
  findPageIndex,
  getStepPages,
  hasStagePageSelector,
  isStagePageMissingSelector,
} from '../shared/carouselItems';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { SpokenStep } from '../shared/SpokenStep';
import { SpokenTimers } from '../shared/SpokenTimers';
import { TopContent } from '../shared/TopContent';
import { BottomContent } from './BottomContent';

const NO_STEPS: readonly RecipeStep[] = [];

/**
 * Carousel of the recipe's steps. While the cooker works, its current stage, such as building up pressure, has a page
 * of its own before the next step.
 */
export function Content({ stepIndex = 0, footerHeight }: { stepIndex?: number; footerHeight: number }) {
  const { currentStepIndex, isPastStage, isJumpStart, setCurrentStepIndex, setSnapCarouselLoading } =
    useGuidedCookingPage();
  const recipeId = useAppSelector(foregroundRecipeIdSelector);
  const guidedId = useAppSelector((state) => guidedIdSelector(state, { recipeId }));
  const steps = useAppSelector((state) => recipeStepsSelector(state, { recipeId })) ?? NO_STEPS;
  const progressIndex = useAppSelector((state) => progressIndexSelector(state, { recipeId }));
  const hasStagePage = useAppSelector((state) => hasStagePageSelector(state, { recipeId }));
  const pages = useMemo(
    () => getStepPages({ steps, progressIndex, hasStagePage }),
    [steps, progressIndex, hasStagePage],
  );
  useMagicStack(recipeId, guidedId);
  useStepRequests(steps.length);
  const open = useEffectEvent((index: number) => setCurrentStepIndex(index, isJumpStart));
  useEffect(() => open(stepIndex), [stepIndex]);

  // Keep this above `useCarousel`. The carousel may scroll at once, and `rest` must then already know the new pages.
  const rest = useStableCallback((index: number) => {
    setSnapCarouselLoading(false);
    const page = pages[index];
    if (page) setCurrentStepIndex(page.stepIndex, hasStagePage && !page.step.hasMagicStack);
  });
  const place = findPageIndex(pages, currentStepIndex, isPastStage);
  const carousel = useCarousel(pages, place);
  const shown = pages[place];
  if (pages.length === 0) return null;
  const currentPage = findPageIndex(pages, progressIndex);
  return (
    <>
      <PagingCarousel
        ref={carousel}
        items={pages}
        getKey={({ step }) => step.step_id}
        startIndex={Math.max(place, 0)}
        onSnap={rest}
        renderItem={({ step }, index) => (
          <View style={{ flex: 1 }}>
            <TopContent step={step} isShown={index === place} recipeId={recipeId} />
            <BottomContent
              step={step}
              isCurrentStep={index === currentPage}
              recipeId={recipeId}
              footerHeight={footerHeight}
            />
          </View>
        )}
      />
      {shown && <SpokenStep step={shown.step} recipeId={recipeId} />}
      <SpokenTimers recipeId={recipeId} />
    </>
  );
}

/**
 * Keeps the carousel on the chosen step. Scrolling is animated, unless only the position of the step's page has
 * changed.
 */
function useCarousel(pages: readonly CarouselPage[], place: number) {
  const { currentStepIndex, isPastStage, setSnapCarouselLoading } = useGuidedCookingPage();
  const carousel = useRef<PagingCarouselHandle>(null);
  const chosen = `${currentStepIndex} ${isPastStage}`;
  const shown = useRef(chosen);
  // biome-ignore lint/correctness/useExhaustiveDependencies: pages can be added or removed before the current one
  useLayoutEffect(() => {
    const isTurning = shown.current !== chosen;
    shown.current = chosen;
    if (place === -1 || !carousel.current || carousel.current.getCurrentIndex() === place) return;
    setSnapCarouselLoading(true);
    carousel.current.scrollTo(place, { isAnimated: isTurning });
  }, [pages, place, chosen, setSnapCarouselLoading]);
  return carousel;
}

/** Adds the page of the cooker's stage, even if the app was opened during that stage. */
function useMagicStack(recipeId: string, guidedId: string): void {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const needsMagicStack = useAppSelector((state) => isStagePageMissingSelector(state, { recipeId }));
  useEffect(() => {
    if (needsMagicStack) updateTopLevelValueByKey({ key: Keys.MagicStackGuidedId, value: guidedId });
  }, [needsMagicStack, guidedId, updateTopLevelValueByKey]);
}

/**
 * Shows the step that a worker or another view requests after it has advanced the recipe. Subscribes to the store,
 * because a render could miss a repeated request for the same step.
 */
function useStepRequests(stepCount: number): void {
  const { isJumpStart, setCurrentStepIndex } = useGuidedCookingPage();
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const take = useEffectEvent(() => {
    const request = snapCarouselUpdateRequestSelector(getStore().getState());
    if (request === undefined) return;
    updateTopLevelValueByKey({ key: Keys.SnapCarouselUpdateRequest, value: undefined });
    // Stay on the page while the user chooses the step to start at.
    if (!isJumpStart) setCurrentStepIndex(Math.min(request, stepCount - 1));
  });
  useEffect(() => {
    take();
    return getStore().subscribe(() => take());
  }, []);
}
