import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { selectCurrentStepNumber } from '@/state/guidedCookingV2/selectors';
import { Button } from '@/ui/design/controls/Button';
import { variantColorMap } from '@/ui/design/controls/buttonStyles';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { selectActionKey, selectMayFoodBeDone } from '../session/actionButton';
import type { ButtonType } from '../session/buttonType';
import { useActionButton } from '../session/useActionButton';

interface Props {
  onLinkDevice: () => void;
  onChooseProbe: () => void;
  /** Whether the oven has just started to search for probes. */
  isWaitingForProbeScan: boolean;
}

/** Translation keys of the buttons that ask the user to move the food. */
const requests = { insert_food: 'insertFood', off_heat: 'offHeat' } as const;

const labels: Readonly<Record<Exclude<ButtonType, keyof typeof requests>, string>> = {
  back_to_current: 'Back to Current Step',
  link_device: 'Link Device',
  waiting: 'Waiting for Device...',
  start_cooking: 'Start Cooking',
  start_timer: 'Start Timer',
  done: 'Done',
  next: 'Next Step',
};

/** The recipe's main button. Its label says what a press does. */
export function ActionButton({ onLinkDevice, onChooseProbe, isWaitingForProbeScan }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking' });
  const { buttonType, isDisabled, isLoading, hasProbeSelected, onPress } = useActionButton(onChooseProbe);
  const stepNumber = useAppSelector(selectCurrentStepNumber);
  const mayFoodBeDone = useAppSelector(selectMayFoodBeDone);
  const actionKey = useAppSelector(selectActionKey);
  const { advanceToNextStep } = useSliceActions('GuidedCookingV2');
  const isLinking = buttonType === 'link_device';
  const isWaiting = buttonType === 'waiting';
  const isAlwaysOn = isLinking || isWaiting;
  function getLabel() {
    if (buttonType === 'insert_food' || buttonType === 'off_heat') return t(requests[buttonType]);
    const isWithProbe = buttonType === 'start_cooking' && hasProbeSelected;
    return isWithProbe ? `${labels.start_cooking} (Probe)` : labels[buttonType];
  }
  return (
    <View>
      <LoadingButton
        size="large"
        variant={isLinking ? 'primary' : 'secondary'}
        disabled={!isAlwaysOn && (isDisabled || isWaitingForProbeScan)}
        isLoading={!isAlwaysOn && isLoading}
        leftComponent={
          isWaiting && <Spinner size="small" color={colors[variantColorMap.secondary.textColor]} />
        }
        actionKey={actionKey}
        stepKey={`${stepNumber} ${buttonType}`}
        onPress={isLinking ? onLinkDevice : onPress}
      >
        {getLabel()}
      </LoadingButton>
      {mayFoodBeDone && (
        <Button
          size="large"
          variant="transparent"
          actionKey={`${stepNumber} leave out`}
          onPress={() => void advanceToNextStep()}
        >
          {t('components:guidedCookingButtons.isDone')}
        </Button>
      )}
    </View>
  );
}
