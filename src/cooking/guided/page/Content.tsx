/*
 * Shows the open recipe as pages to swipe through, and keeps the page on screen in line with the
 * store. The user's swipes arrive through `onSnap` and set the page's index. Requests from
 * elsewhere in the app arrive through the store, and useScrollRequests turns them into a scroll
 * that ends in the same `onSnap`. useMagicStack stores the id that getCarouselItems uses when it
 * builds the pages.
 */
import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { cookingMethodSelector, operatingStateSelector } from '@/state/device/selectors';
import { UpdateTopLevelKeys as Keys } from '@/state/guidedCooking/model';
import {
  currentDeviceIdSelector,
  foregroundRecipeIdSelector,
  guidedIdSelector,
  magicStackGuidedIdSelector,
  progressIndexSelector,
  recipeStepsSelector,
  snapCarouselUpdateRequestSelector,
} from '@/state/guidedCooking/selectors';
import type { RecipeStep } from '@/state/recipe/types';
import { PagingCarousel, type PagingCarouselHandle } from '@/ui/shared/carousel/PagingCarousel';
import { shouldSetMagicStackGuidedId } from './applianceStage';
import { BottomContent } from './BottomContent';
import { getCarouselItems } from './carouselItems';
import { useGuidedCookingPage } from './GuidedCookingContext';
import { SpokenStep } from './SpokenStep';
import { SpokenTimers } from './SpokenTimers';
import { TopContent } from './TopContent';

/**
 * One shared array, so that a recipe without steps doesn't get a new, unequal list on each render.
 */
const NO_STEPS: readonly RecipeStep[] = [];

/** The recipe's steps side by side, and the cooker's stage before the step that comes next. */
export function Content({ stepIndex = 0 }: { stepIndex?: number }) {
  const { currentStepIndex, setCurrentStepIndex, setSnapCarouselLoading } = useGuidedCookingPage();
  const carousel = useRef<PagingCarouselHandle>(null);
  const recipeId = useAppSelector(foregroundRecipeIdSelector);
  const guidedId = useAppSelector((state) => guidedIdSelector(state, { recipeId }));
  const steps = useAppSelector((state) => recipeStepsSelector(state, { recipeId })) ?? NO_STEPS;
  const progressIndex = useAppSelector((state) => progressIndexSelector(state, { recipeId }));
  const magicStackGuidedId = useAppSelector(magicStackGuidedIdSelector);
  useMagicStack(recipeId, guidedId);
  useScrollRequests(carousel);
  // Also moves the page's index when the prop changes later, not only at the start.
  useEffect(() => setCurrentStepIndex(stepIndex), [stepIndex, setCurrentStepIndex]);

  // The cooker's stage can be among the items, so `currentStepIndex` counts pages here and needn't
  // equal an index in `steps`.
  const items = getCarouselItems({ steps, progressIndex, magicStackGuidedId, guidedId });
  const shown = items[currentStepIndex];
  // Must stay below the hooks, which have to run on each render even if there are no pages.
  if (items.length === 0) return null;
  return (
    <>
      <PagingCarousel
        ref={carousel}
        items={items}
        getKey={({ step_id }) => step_id}
        startIndex={stepIndex}
        onSnap={(index) => {
          // Ends the loading that useScrollRequests starts before it scrolls.
          setSnapCarouselLoading(false);
          setCurrentStepIndex(index);
        }}
        renderItem={(step, index) => (
          <View style={{ flex: 1 }}>
            <TopContent step={step} index={index} recipeId={recipeId} />
            <BottomContent step={step} index={index} recipeId={recipeId} />
          </View>
        )}
      />
      {shown && <SpokenStep step={shown} recipeId={recipeId} />}
      <SpokenTimers recipeId={recipeId} />
    </>
  );
}

/** Gives the cooker's stage its page, also when the app was opened in the middle of it. */
function useMagicStack(recipeId: string, guidedId: string): void {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  // Becomes false as soon as the id is stored, so the effect below writes it once per cook. The
  // method is compared with undefined because 0 would be a value too, and because
  // Number(undefined) is NaN.
  const isDue = useAppSelector((state) => {
    const deviceId = currentDeviceIdSelector(state, { recipeId });
    const cookingMethod = cookingMethodSelector(state, { deviceId });
    const operatingState = operatingStateSelector(state, { deviceId });
    return (
      !!guidedId &&
      cookingMethod !== undefined &&
      magicStackGuidedIdSelector(state) !== guidedId &&
      shouldSetMagicStackGuidedId({ operatingState, cookingMethod: Number(cookingMethod) })
    );
  });
  useEffect(() => {
    if (isDue) updateTopLevelValueByKey({ key: Keys.MagicStackGuidedId, value: guidedId });
  }, [isDue, guidedId, updateTopLevelValueByKey]);
}

/** Whoever has moved the recipe on asks for its new step to be shown. Each request is taken once. */
function useScrollRequests(carousel: React.RefObject<PagingCarouselHandle | null>): void {
  const { setSnapCarouselLoading } = useGuidedCookingPage();
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const request = useAppSelector(snapCarouselUpdateRequestSelector);
  useEffect(() => {
    // Compared with undefined, since 0 asks for the first page.
    if (request === undefined) return;
    // Cleared before anything else, so the request is used up even if no scroll follows. It also
    // lets the same page be requested again later, as the value then changes from undefined.
    updateTopLevelValueByKey({ key: Keys.SnapCarouselUpdateRequest, value: undefined });
    // No scroll is needed if the page is already shown. Loading must not start in that case,
    // because it is `onSnap` that ends it.
    if (!carousel.current || carousel.current.getCurrentIndex() === request) return;
    setSnapCarouselLoading(true);
    carousel.current.scrollTo(request);
  }, [request, carousel, setSnapCarouselLoading, updateTopLevelValueByKey]);
}
