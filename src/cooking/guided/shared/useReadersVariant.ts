import { useAppSelector } from '@/state/access/hooks';
import { CTAVariantEnum as CTA, type CTAVariant } from '@/state/guidedCooking/model';
import { isLastStepSelector, isWithoutApplianceSelector } from '@/state/guidedCooking/selectors';
import { useGuidedCookingPage } from './GuidedCookingContext';
import { useForegroundStep, useStepSelector } from './useForegroundStep';

const linking: readonly CTAVariant[] = [CTA.NOT_LINKED, CTA.LOOK_AHEAD_LINK];

/** A person with nothing to cook the recipe with is asked for it once, and then reads on. The last step asks again. */
export function useReadersVariant(variant: CTAVariant): CTAVariant {
  const { currentStepIndex: index, wasAskedForAppliance } = useGuidedCookingPage();
  const { recipeId } = useForegroundStep();
  const isReader = useStepSelector(isWithoutApplianceSelector);
  const isLast = useAppSelector((state) => isLastStepSelector(state, { recipeId, index }));
  return wasAskedForAppliance && isReader && !isLast && linking.includes(variant) ? CTA.READ_ON : variant;
}
