import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { resetRoot } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { checkForUpdateSelector } from '@/state/device/selectors';
import { useApplianceRequestState } from '@/state/hooks/useApplianceRequestState';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { Typography } from '@/ui/design/theme/Typography';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { openStepAfterUpdate } from '../firmware/openStepAfterUpdate';
import type { OnboardingRouteParams, OnboardingStepProps } from '../params';
import { CookerOrHubSetupStepPage } from '../steps/CookerOrHubSetupStepPage';
import { getApplianceParams } from '../steps/getApplianceParams';
import { OvenSetupFailedStep } from '../steps/OvenSetupStepPage';
import { withOvenScreen } from '../steps/withOvenScreen';

/** Opens the firmware check again as the only screen, so that the user can't go back. */
function tryAgain(params: OnboardingRouteParams) {
  const check = { name: SCREENS.CHECKING_FOR_UPDATE, params: getApplianceParams(params) };
  const state = { index: 0, routes: [check] };
  resetRoot({ index: 0, routes: [{ name: SCREENS.ONBOARDING_MODAL, state }] });
}

/** Repeats the firmware check in the background, and returns to its step once the service responds. */
function useRetryFirmwareCheck(params: OnboardingRouteParams): void {
  const { deviceId = '' } = params;
  const isFocused = useIsFocused();
  const { checkForUpdate } = useSliceActions('Device');
  const { loading, data, error } = useApplianceRequestState(useAppSelector(checkForUpdateSelector), deviceId);
  const hasSucceeded = !loading && !!data && !error;
  useRetryOnFailure({
    isLoading: loading,
    hasFailed: !hasSucceeded,
    load: () => checkForUpdate({ deviceId }),
  });
  const retryStep = useEffectEvent(() => tryAgain(params));
  useEffect(() => {
    if (hasSucceeded && isFocused) retryStep();
  }, [hasSucceeded, isFocused]);
}

function CookerOrHubNetworkRequestFailed({ route: { params = {} } }: OnboardingStepProps) {
  useRetryFirmwareCheck(params);
  const { t } = useTranslation('screens', { keyPrefix: 'networkRequestFailed' });
  return (
    <CookerOrHubSetupStepPage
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
          onPress: () => openStepAfterUpdate(params),
        },
      ]}
    >
      <DeprecatedIllustration name="noInternet" size="small" />
      <Typography variant="subhead1" color="neutral" textAlign="center">
        {t('description')}
      </Typography>
    </CookerOrHubSetupStepPage>
  );
}

function OvenNetworkRequestFailed({ route: { params = {} } }: OnboardingStepProps) {
  useRetryFirmwareCheck(params);
  const { t } = useTranslation('screens', { keyPrefix: 'networkRequestFailed' });
  const oven = { context: 'SO' };
  return (
    <OvenSetupFailedStep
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

/** Shown if the service couldn't be asked for newer firmware. */
export const NetworkRequestFailed = withOvenScreen(OvenNetworkRequestFailed, CookerOrHubNetworkRequestFailed);
