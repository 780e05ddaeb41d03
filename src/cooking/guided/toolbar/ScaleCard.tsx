/*
 * Toolbar button that requests the scale drawer and logs its use. Two sources decide whether it
 * can be pressed: the store tells whether the card's step has a scale and the recipe is linked to
 * guided cooking, and the page context tells which step is on screen.
 */
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useAppSelector } from '@/state/access/hooks';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import { hasScaleSelector, isLinkedToGuidedCookingSelector } from '@/state/guidedCooking/selectors';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { IconCardButton } from './ToolbarCard';
import { useToolbarCard } from './useToolbarCard';

/** Opens the kitchen scale for the ingredients of the current step. Disabled while another step is shown. */
export function ScaleCard() {
  const { currentStepIndex } = useGuidedCookingPage();
  const getAccessibleName = useAccessibilityNames();
  const { recipeId, index, log, openDrawer } = useToolbarCard();
  // The scale is looked up for this one step, the link for the whole recipe. If either is lacking,
  // the card stays visible but dimmed.
  const canWeigh = useAppSelector(
    (state) =>
      hasScaleSelector(state, { recipeId, index }) && isLinkedToGuidedCookingSelector(state, { recipeId }),
  );
  function press() {
    openDrawer(UpdateTopLevelKeys.ScaleDrawerUpdateRequest);
    log('gc.tool_bar.scale_card_utilized');
  }
  return (
    <IconCardButton
      label={getAccessibleName('kitchenScale')}
      icon="scale"
      disabled={!canWeigh || currentStepIndex !== index}
      onPress={press}
    />
  );
}
