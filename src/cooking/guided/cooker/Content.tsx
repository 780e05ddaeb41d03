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
import { useStable } from '@/ui/shared/useStable';
import {
  type CarouselPage,
  findPage,
  getStepPages,
  hasStagePageSelector,
  lacksStagePageSelector,
} from '../shared/carouselItems';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { SpokenStep } from '../shared/SpokenStep';
import { SpokenTimers } from '../shared/SpokenTimers';
import { TopContent } from '../shared/TopContent';
import { BottomContent } from './BottomContent';

const NO_STEPS: readonly RecipeStep[] = [];

/** The recipe's steps side by side, and the cooker's stage before the step that comes next. */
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

  // Before the carousel is sent anywhere: it may be there at once, and its word is about these pages.
  const rest = useStable((index: number) => {
    setSnapCarouselLoading(false);
    const page = pages[index];
    if (page) setCurrentStepIndex(page.stepIndex, hasStagePage && !page.step.hasMagicStack);
  });
  const place = findPage(pages, currentStepIndex, isPastStage);
  const carousel = useCarousel(pages, place);
  const shown = pages[place];
  if (pages.length === 0) return null;
  const due = findPage(pages, progressIndex);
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
              isDue={index === due}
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

/** The carousel, which shows the page of the chosen step: it turns to another step, and stays with one whose page moves. */
function useCarousel(pages: readonly CarouselPage[], place: number) {
  const { currentStepIndex, isPastStage, setSnapCarouselLoading } = useGuidedCookingPage();
  const carousel = useRef<PagingCarouselHandle>(null);
  const chosen = `${currentStepIndex} ${isPastStage}`;
  const shown = useRef(chosen);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a page may come or go before the one that is shown
  useLayoutEffect(() => {
    const isTurning = shown.current !== chosen;
    shown.current = chosen;
    if (place === -1 || !carousel.current || carousel.current.getCurrentIndex() === place) return;
    setSnapCarouselLoading(true);
    carousel.current.scrollTo(place, { isAnimated: isTurning });
  }, [pages, place, chosen, setSnapCarouselLoading]);
  return carousel;
}

/** Gives the cooker's stage its page, also when the app was opened in the middle of it. */
function useMagicStack(recipeId: string, guidedId: string): void {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const isDue = useAppSelector((state) => lacksStagePageSelector(state, { recipeId }));
  useEffect(() => {
    if (isDue) updateTopLevelValueByKey({ key: Keys.MagicStackGuidedId, value: guidedId });
  }, [isDue, guidedId, updateTopLevelValueByKey]);
}

/**
 * The worker or view that has moved the recipe on asks for its new step to be shown. Each request is taken as it comes: two for
 * the same step between two drawings would else leave one behind, and the next one like it unheard.
 */
function useStepRequests(stepCount: number): void {
  const { isJumpStart, setCurrentStepIndex } = useGuidedCookingPage();
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const take = useEffectEvent(() => {
    const request = snapCarouselUpdateRequestSelector(getStore().getState());
    if (request === undefined) return;
    updateTopLevelValueByKey({ key: Keys.SnapCarouselUpdateRequest, value: undefined });
    // Somebody chooses where to begin, and isn't taken elsewhere.
    if (!isJumpStart) setCurrentStepIndex(Math.min(request, stepCount - 1));
  });
  useEffect(() => {
    take();
    return getStore().subscribe(() => take());
  }, []);
}
