import { useStore } from 'react-redux';
import { DeviceCategoryInfo } from '@/base/catalogue/appliancePictures';
import { Errors } from '@/base/errors';
import { shouldCheckUpdate } from '@/cloud/signedInUser/devices';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { ofAppliance } from '@/state/access/applianceRequest';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import type { RootState } from '@/state/slices';
import type { OnboardingRouteParams } from '../params';
import { describeAppliance } from '../steps/describeAppliance';
import { openStep } from '../steps/openStep';
import { useHandOver } from '../steps/useHandOver';

/** Follows an appliance on its way to the cloud, which the screen before has sent it on, and leads on from there. */
export function useCloudConnection(params: OnboardingRouteParams, successMs: number) {
  const { deviceId = '', deviceCategory = '', isReconnect } = params;
  const { getState } = useStore<RootState>();
  const navigation = useAppNavigation();
  const { onboardingSuccess } = useSliceActions('Bluetooth');
  const translateError = useErrorTranslation();
  // The appliance may have been quicker than the screen, so what is stored counts.
  const request = ofAppliance(
    useAppSelector((state) => state.Bluetooth.connectToCloudState),
    deviceId,
  );
  const isConnected = Boolean(request?.data);
  // Without a request nothing would ever come.
  const error = request ? request.error : Errors.RequestTimedOut().promiseError;

  function chooseStep() {
    const { onboarding, status, device } = btUniqueDeviceSelector(getState())[deviceId] ?? {};
    const isCheckDue = shouldCheckUpdate({
      onboardingFlag: onboarding,
      cloudStatus: Number(status?.cloud_status),
      manifestVersion: device?.manifest_version ?? '',
    });
    if (isCheckDue) return SCREENS.CHECKING_FOR_UPDATE;
    return DeviceCategoryInfo[deviceCategory]?.hasAccessories
      ? SCREENS.ACCESSORY_SETUP
      : SCREENS.SETUP_COMPLETE;
  }

  useHandOver(isConnected, successMs, () => {
    if (isReconnect) return () => onboardingSuccess({ navigation, deviceId });
    const next = chooseStep();
    return () => openStep(next, { ...describeAppliance(params), isOnboarding: true });
  });
  useBackHandler(!error);

  return { isConnected, hasFailed: Boolean(error), error: error ? translateError(error) : undefined };
}
