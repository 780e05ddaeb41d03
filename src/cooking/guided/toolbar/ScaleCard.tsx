import { useSpokenNames } from '@/i18n/useSpokenNames';
import { useAppSelector } from '@/state/access/hooks';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import { hasScaleSelector, isLinkedToGuidedCookingSelector } from '@/state/guidedCooking/selectors';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { IconCardButton } from './ToolbarCard';
import { useTool } from './useTool';

/** Weighs what the current step needs, while that step is shown. */
export function ScaleCard() {
  const { currentStepIndex } = useGuidedCookingPage();
  const speak = useSpokenNames();
  const { recipeId, index, log, openDrawer } = useTool();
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
      label={speak('kitchenScale')}
      icon="scale"
      disabled={!canWeigh || currentStepIndex !== index}
      onPress={press}
    />
  );
}
