import { useAppSelector } from '@/state/access/hooks';
import { CTAVariantEnum as CTA, type CTAVariant } from '@/state/guidedCooking/model';
import { isLastStepSelector, isWithoutApplianceSelector } from '@/state/guidedCooking/selectors';
import { useGuidedCookingPage } from './GuidedCookingContext';
import { useForegroundStep, useStepSelector } from './useForegroundStep';

const linking: readonly CTAVariant[] = [CTA.NOT_LINKED, CTA.LOOK_AHEAD_LINK];

/**
 * Returns the variant of the recipe's button. Users without a suitable appliance are only asked once to choose one.
 * After that the button turns the page, except at the last step.
 */
export function useVariantWithoutAppliance(variant: CTAVariant): CTAVariant {
  const { currentStepIndex: index, wasApplianceRequested } = useGuidedCookingPage();
  const { recipeId } = useForegroundStep();
  const isReader = useStepSelector(isWithoutApplianceSelector);
  const isLast = useAppSelector((state) => isLastStepSelector(state, { recipeId, index }));
  return wasApplianceRequested && isReader && !isLast && linking.includes(variant) ? CTA.READ_ON : variant;
}
