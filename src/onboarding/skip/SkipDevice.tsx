import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useSliceActions } from '@/state/access/hooks';
import type { OnboardingStepProps } from '../params';
import { SkipPage } from './SkipPage';

export function SkipDevice({ route }: OnboardingStepProps) {
  const { isProbeSetup = false, popToTop } = route.params ?? {};
  const { t } = useTranslation('screens', { keyPrefix: 'skipDevice' });
  const navigation = useAppNavigation();
  const { onboardingFailed } = useSliceActions('Bluetooth');

  function handleSelectLater() {
    onboardingFailed({ navigation, popToTop });
    logClick(SCREENS.SKIP_DEVICE, {
      component_name: ComponentNames.select_later_button,
      component_content: isProbeSetup ? 'Register Later' : 'Select Later',
      feature_code: 'onboarding',
    });
  }

  return (
    <SkipPage
      getTitle={(firstName) => t('title', { firstName })}
      text={t(isProbeSetup ? 'probeSetupSubTitle' : 'subTitle')}
      footer={[{ children: t(isProbeSetup ? 'probeSetupButton' : 'button'), onPress: handleSelectLater }]}
    />
  );
}
