import { useStore } from 'react-redux';
import { DeviceCategoryInfo } from '@/base/catalogue/appliancePictures';
import { shouldCheckUpdate } from '@/cloud/signedInUser/devices';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useSliceActions } from '@/state/access/hooks';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import type { RootState } from '@/state/slices';
import type { OnboardingRouteParams } from '../params';
import { describeAppliance } from './describeAppliance';
import { openStep } from './openStep';

/** Gives the function that chooses how it goes on with an appliance in the cloud, by what holds then. */
export function useStepAfterCloud(params: OnboardingRouteParams): () => () => void {
  const { deviceId = '', deviceCategory = '', isReconnect, isChangeNetwork } = params;
  const { getState } = useStore<RootState>();
  const navigation = useAppNavigation();
  const { onboardingSuccess } = useSliceActions('Bluetooth');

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

  return () => {
    // A person who has changed the network comes back to where it is shown.
    if (isReconnect) return () => onboardingSuccess({ navigation, deviceId, popToTop: isChangeNetwork });
    const next = chooseStep();
    return () => openStep(next, { ...describeAppliance(params), isOnboarding: true });
  };
}
