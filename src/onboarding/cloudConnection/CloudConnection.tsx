/*
 * Shows how the connection of an appliance to the cloud is going: waiting, connected or failed.
 * Both variants pass the route's params to `useCloudConnection`, which reads the stored request,
 * blocks the back button until there is an error and opens the next step after a success. The
 * components here only turn its result into a page. They differ in their layout, in how long the
 * success stays visible and in what a failure offers.
 */
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { goBack } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import type { OnboardingStepProps } from '../params';
import { CookerOrHubSetupStepPage } from '../steps/CookerOrHubSetupStepPage';
import { OvenSetupFailedStep, OvenSetupStepPage } from '../steps/OvenSetupStepPage';
import { useOvenName } from '../steps/useOvenName';
import { withOvenScreen } from '../steps/withOvenScreen';
import { useCloudConnection } from './useCloudConnection';

function CookerOrHubCloudConnection({ route: { params = {} } }: OnboardingStepProps) {
  const { deviceCategory = '', isReconnect, isChangeNetwork } = params;
  const context = DeviceCategoryShortCodeMap[deviceCategory];
  const { t } = useTranslation('screens');
  // The success page stays for 2000 ms before the next step opens, so that the user can read it.
  const { isConnected, hasFailed, error } = useCloudConnection(params, 2000);
  // Props that are the same in all three states. `hasSteps` is false only when the user changes
  // the network of an appliance. If `isChangeNetwork` is missing, it is true.
  const page = { deviceCategory, isReconnect, hasSteps: !isChangeNetwork };

  // A failure is checked before `isConnected`, so an error wins over data. The back button of the
  // page appears only here, which matches the hook: it stops blocking the phone's back button once
  // there is an error.
  if (hasFailed) {
    return (
      <CookerOrHubSetupStepPage
        {...page}
        location={SCREENS.CLOUD_CONNECTION_FAILED}
        hasBackButton={true}
        title={t('cloudConnectionFailed.title', { context })}
        isFailure={true}
        text={t('cloudConnectionFailed.subTitle', { context })}
        error={error}
      />
    );
  }
  // Each state returns the same component type at the same position, so React updates one page
  // instead of mounting a new one when the state changes.
  return isConnected ? (
    <CookerOrHubSetupStepPage
      {...page}
      location={SCREENS.CLOUD_CONNECTION_SUCCESS}
      title={t('cloudConnectionSuccess.title')}
      text={t('cloudConnectionSuccess.subTitle', { context })}
    />
  ) : (
    <CookerOrHubSetupStepPage
      {...page}
      location={SCREENS.CLOUD_CONNECTION}
      title={t('cloudConnection.title').toUpperCase()}
      text={t('cloudConnection.subTitle', { context })}
    />
  );
}

function OvenCloudConnection({ route: { params = {} } }: OnboardingStepProps) {
  const { deviceId = '' } = params;
  const { t } = useTranslation('screens');
  const deviceName = useOvenName(deviceId);
  // Waits 2500 ms after a success, 500 ms more than the variant for cookers and hubs.
  const { isConnected, hasFailed, error } = useCloudConnection(params, 2500);

  // The two branches have different component types, so React unmounts the failed step when a late
  // success clears the error. A dialog that the failed step has open closes with it. "Try again"
  // goes back to the previous screen, since this step only follows a request and doesn't start
  // one.
  return hasFailed ? (
    <OvenSetupFailedStep
      deviceId={deviceId}
      step={2}
      header={t('cloudConnectionFailed.title', { context: 'SO' })}
      subheader={t('cloudConnectionFailed.subTitle', { context: 'SO' })}
      animation="wifiFail"
      error={error}
      labels={{
        tryAgain: t('cloudConnectionFailed.button'),
        setUpLater: t('cloudConnectionFailed.secondaryButton'),
      }}
      onTryAgain={goBack}
    />
  ) : (
    <OvenSetupStepPage
      step={2}
      header={t('cloudConnection.title')}
      subheader={t('cloudConnection.subTitle', { context: 'SO', deviceName })}
      animation={isConnected ? 'wifiSuccess' : 'wifiLoop'}
      isLooping={!isConnected}
    />
  );
}

/** Step that waits until an appliance on the Wi-Fi has reached the cloud. */
export const CloudConnection = withOvenScreen(OvenCloudConnection, CookerOrHubCloudConnection);
