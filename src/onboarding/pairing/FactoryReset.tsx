/*
 * Tells the user that the oven has to be reset and offers two ways on: reading the instructions or
 * setting it up later. BluetoothPairing shows it only for ovens with a NEED_FACTORY_RESET error;
 * other categories with that error get RegisteredToAnotherAccount instead.
 */
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { Stepper } from '@/ui/shared/steps/Stepper';
import { OnboardingLayout } from '../layout/OnboardingLayout';
import { SetupLaterButton } from '../steps/SetupLaterButton';
import { useResetInstructions } from './useResetInstructions';

interface Props {
  deviceId: string;
  deviceCategory: string;
}

/** Shown if the oven itself still has an owner stored. It must be reset before it can be paired. */
export function FactoryReset({ deviceId, deviceCategory }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'factoryReset' });
  // Only opens the instructions. Nothing here checks whether the reset was done; a new pairing
  // attempt begins when the user returns to the pairing step.
  const showInstructions = useResetInstructions(deviceCategory);
  return (
    <OnboardingLayout.Root>
      <OnboardingLayout.Main>
        <Stepper totalSteps={3} currentStep={1} currentStepState="error" />
        <OnboardingLayout.Header
          header={t('title')}
          subheader={t('subTitle', { shortCode: DeviceCategoryShortCodeMap[deviceCategory] })}
        />
      </OnboardingLayout.Main>
      <OnboardingLayout.Footer>
        <Button variant="secondary" onPress={showInstructions}>
          {t('button')}
        </Button>
        <SetupLaterButton deviceId={deviceId}>{t('secondaryButton')}</SetupLaterButton>
      </OnboardingLayout.Footer>
    </OnboardingLayout.Root>
  );
}
