import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import { useToafRackLED } from '@/cooking/oven/useToafRackLED';
import { useAppSelector } from '@/state/access/hooks';
import { recipeStepsSelector, sectionCookingActionPropertiesSelector } from '@/state/guidedCooking/selectors';
import type { RecipeStep } from '@/state/recipe/types';
import { PagingCarousel, type PagingCarouselHandle } from '@/ui/shared/carousel/PagingCarousel';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { SpokenStep } from '../shared/SpokenStep';
import { SpokenTimers } from '../shared/SpokenTimers';
import { TopContent } from '../shared/TopContent';
import { useStepSelector } from '../shared/useForegroundStep';
import { BottomContent } from './BottomContent';
import { useOvenStep } from './useOvenStep';

const NO_STEPS: readonly RecipeStep[] = [];

/** Carousel of the recipe's steps. Opens each step that the recipe reaches, and the user can swipe to read ahead. */
export function Content({ stepIndex = 0, footerHeight }: { stepIndex?: number; footerHeight: number }) {
  const { currentStepIndex, setCurrentStepIndex, setSnapCarouselLoading, isJumpStart } =
    useGuidedCookingPage();
  const { recipeId, index: progressIndex, deviceId } = useOvenStep();
  const steps = useAppSelector((state) => recipeStepsSelector(state, { recipeId })) ?? NO_STEPS;
  const rack = useStepSelector(sectionCookingActionPropertiesSelector)?.rack_position;
  useToafRackLED(deviceId, rack === undefined ? [] : [String(rack)]);

  const carousel = useRef<PagingCarouselHandle>(null);
  useEffect(() => setCurrentStepIndex(stepIndex), [stepIndex, setCurrentStepIndex]);
  // Don't jump to the recipe's step at first: the page may have been opened at another one.
  const followed = useRef(progressIndex);
  useEffect(() => {
    if (followed.current === progressIndex) return;
    followed.current = progressIndex;
    if (!isJumpStart) setCurrentStepIndex(progressIndex);
  }, [progressIndex, isJumpStart, setCurrentStepIndex]);
  useEffect(() => {
    const { getCurrentIndex, scrollTo } = carousel.current ?? {};
    if (getCurrentIndex?.() !== currentStepIndex) scrollTo?.(currentStepIndex);
  }, [currentStepIndex]);

  const shown = steps[currentStepIndex];
  if (steps.length === 0) return null;
  return (
    <>
      <PagingCarousel
        ref={carousel}
        items={steps}
        getKey={({ step_id }) => step_id}
        startIndex={stepIndex}
        onScrollStart={() => setSnapCarouselLoading(true)}
        onSnap={(index) => {
          setSnapCarouselLoading(false);
          setCurrentStepIndex(index);
        }}
        renderItem={(step, index) => (
          <View style={{ flex: 1 }}>
            <TopContent step={step} isShown={index === currentStepIndex} recipeId={recipeId} />
            <BottomContent step={step} footerHeight={footerHeight} />
          </View>
        )}
      />
      {shown && <SpokenStep step={shown} recipeId={recipeId} />}
      <SpokenTimers recipeId={recipeId} />
    </>
  );
}
