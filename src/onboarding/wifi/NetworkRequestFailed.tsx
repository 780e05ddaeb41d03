import { useTranslation } from '@/i18n/useTranslation';
import { resetRoot } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { Typography } from '@/ui/design/theme/Typography';
import type { OnboardingRouteParams, StepProps } from '../params';
import { describeAppliance } from '../steps/describeAppliance';
import { OvenFailedStep } from '../steps/OvenStepPage';
import { openStep } from '../steps/openStep';
import { StepPage } from '../steps/StepPage';
import { withOvenScreen } from '../steps/withOvenScreen';

/** Looks for firmware anew, with nothing to go back to. */
function tryAgain(params: OnboardingRouteParams) {
  const check = { name: SCREENS.CHECKING_FOR_UPDATE, params: describeAppliance(params) };
  const state = { index: 0, routes: [check] };
  resetRoot({ index: 0, routes: [{ name: SCREENS.ONBOARDING_MODAL, state }] });
}

function CookerOrHubNetworkRequestFailed({ route: { params = {} } }: StepProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'networkRequestFailed' });
  return (
    <StepPage
      location={SCREENS.NETWORK_REQUEST_FAILED}
      deviceCategory={params.deviceCategory}
      title={t('title')}
      isFailure={true}
      text={t('subTitle')}
      footer={[
        { children: t('button'), onPress: () => tryAgain(params) },
        {
          children: t('notNow'),
          variant: 'text',
          color: 'neutral',
          onPress: () => openStep(SCREENS.SKIP_WIFI, describeAppliance(params)),
        },
      ]}
    >
      <DeprecatedIllustration name="noInternet" size="small" />
      <Typography variant="subhead1" color="neutral" textAlign="center">
        {t('description')}
      </Typography>
    </StepPage>
  );
}

function OvenNetworkRequestFailed({ route: { params = {} } }: StepProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'networkRequestFailed' });
  const oven = { context: 'SO' };
  return (
    <OvenFailedStep
      deviceId={params.deviceId ?? ''}
      step={3}
      header={t('title', oven)}
      subheader={t('subTitle', oven)}
      animation="checkFwFail"
      labels={{ tryAgain: t('button'), setUpLater: t('secondaryButton') }}
      onTryAgain={() => tryAgain(params)}
    />
  );
}

/** Nobody could be asked for newer firmware. */
export const NetworkRequestFailed = withOvenScreen(OvenNetworkRequestFailed, CookerOrHubNetworkRequestFailed);
