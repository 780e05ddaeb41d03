/*
 * Two layouts ask the user to correct the phone's clock, and `withOvenView` combines them into the
 * one exported component. Both take their texts from the same translations and share
 * `goToSettings` for the main button. Neither checks the clock: the set-up screens render this
 * component while `hasTimeDrift` is set and show their own content again once it is cleared.
 */
import { systemLog } from '@/base/log';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { openSettings } from '@/platform/permissions';
import { Button } from '@/ui/design/controls/Button';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { OnboardingLayout } from '../layout/OnboardingLayout';
import { openOnboardingStep } from '../steps/openOnboardingStep';
import { SetupLaterButton } from '../steps/SetupLaterButton';
import { withOvenView } from '../steps/withOvenScreen';

/**
 * Opening the settings is asynchronous and can fail, while nothing awaits a press handler. Logging
 * in the catch keeps a failure from becoming an unhandled rejection.
 */
const goToSettings = () => {
  openSettings().catch((error) => systemLog.error('openSettings error:', error));
};

function CookerOrHubCorrectMobileTime() {
  const { t } = useTranslation('screens', { keyPrefix: 'correctMobileTime' });
  return (
    <ViewWrapper
      title={{ label: t('legacyTitle'), color: 'warning' }}
      footer={[
        { children: t('legacyButton1'), onPress: goToSettings },
        {
          children: t('legacyButton2'),
          variant: 'text',
          color: 'neutral',
          // Navigates directly to the step for skipping, whereas the oven layout leaves this to
          // SetupLaterButton.
          onPress: () => openOnboardingStep(SCREENS.SKIP_DEVICE, {}),
        },
      ]}
    >
      <Typography variant="subhead1" color="neutral">
        {t('legacySubTitle')}
      </Typography>
    </ViewWrapper>
  );
}

function OvenCorrectMobileTime() {
  const { t } = useTranslation('screens', { keyPrefix: 'correctMobileTime' });
  return (
    <OnboardingLayout.Root>
      <OnboardingLayout.Header header={t('title')} subheader={t('subTitle')} />
      <OnboardingLayout.Footer>
        <Button variant="primary" onPress={goToSettings}>
          {t('button1')}
        </Button>
        <SetupLaterButton>{t('button2')}</SetupLaterButton>
      </OnboardingLayout.Footer>
    </OnboardingLayout.Root>
  );
}

/**
 * Replaces the screens that connect appliances while the phone's clock is wrong, because the cloud would refuse access.
 */
export const CorrectMobileTime = withOvenView<{ deviceCategory?: string }>(
  OvenCorrectMobileTime,
  CookerOrHubCorrectMobileTime,
);
