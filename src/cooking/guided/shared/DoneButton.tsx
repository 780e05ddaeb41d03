/*
 * Offers a button for the foreground step while `hasCookEndedEarlySelector` holds for it. A press
 * dispatches `confirmFoodDone` with the recipe's id, and the button goes when the selector no
 * longer holds.
 */
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { Button } from '@/ui/design/controls/Button';
import { hasCookEndedEarlySelector } from '../engine/steps/stepCook';
import { useForegroundStep } from './useForegroundStep';

/** Lets the user say that the food is done, instead of sending its step again. */
export function DoneButton() {
  const { t } = useTranslation('components', { keyPrefix: 'guidedCookingButtons' });
  const { confirmFoodDone } = useSliceActions('GuidedCooking');
  const step = useForegroundStep();
  const isOpen = useAppSelector((state) => hasCookEndedEarlySelector(state, step));
  // Stands after the hooks, which must run even while there is no button.
  if (!isOpen) return null;
  return (
    <Button
      size="large"
      variant="transparent"
      actionKey="done"
      onPress={() => confirmFoodDone({ recipeId: step.recipeId })}
    >
      {t('isDone')}
    </Button>
  );
}
