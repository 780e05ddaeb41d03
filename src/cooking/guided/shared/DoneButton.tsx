import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { Button } from '@/ui/design/controls/Button';
import { isCutShortSelector } from '../engine/steps/stepCook';
import { useForegroundStep } from './useForegroundStep';

/** The way on beside sending a step again: a person who stands there knows whether the food is done. */
export function DoneButton() {
  const { t } = useTranslation('components', { keyPrefix: 'guidedCookingButtons' });
  const { takeAsDone } = useSliceActions('GuidedCooking');
  const step = useForegroundStep();
  const isOpen = useAppSelector((state) => isCutShortSelector(state, step));
  if (!isOpen) return null;
  return (
    <Button
      size="large"
      variant="transparent"
      deed="done"
      onPress={() => takeAsDone({ recipeId: step.recipeId })}
    >
      {t('isDone')}
    </Button>
  );
}
