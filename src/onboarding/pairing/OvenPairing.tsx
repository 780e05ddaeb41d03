import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { Stepper } from '@/ui/shared/steps/Stepper';
import { OnboardingLayout } from '../layout/OnboardingLayout';
import type { Pairing } from './usePairing';

/** Shows until the oven is paired, and a moment longer. */
export function OvenPairing({ deviceName, isPaired }: Pick<Pairing, 'deviceName' | 'isPaired'>) {
  const { t } = useTranslation('screens', { keyPrefix: 'bluetoothPairing' });
  return (
    <OnboardingLayout.Root>
      <OnboardingLayout.Main>
        <Stepper totalSteps={3} currentStep={1} currentStepState="current" />
        <OnboardingLayout.Header
          header={t('title', { context: 'SO' })}
          subheader={t('subTitle', { context: 'SO', deviceName })}
        />
      </OnboardingLayout.Main>
      <Animation name={isPaired ? 'pairingSuccess' : 'pairingLoop'} loop={!isPaired} />
      <View />
    </OnboardingLayout.Root>
  );
}
