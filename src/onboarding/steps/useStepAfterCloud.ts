import { useStore } from 'react-redux';
import { DeviceCategoryInfo } from '@/base/catalogue/appliancePictures';
import { shouldCheckUpdate } from '@/cloud/signedInUser/devices';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useSliceActions } from '@/state/access/hooks';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import type { RootState } from '@/state/slices';
import type { OnboardingRouteParams } from '../params';
import { getApplianceParams } from './getApplianceParams';
import { openOnboardingStep } from './openOnboardingStep';

/**
 * Returns a function to call when the appliance has reached the cloud. It chooses the next step from the current state,
 * and returns a function that opens this step.
 */
export function useStepAfterCloud(params: OnboardingRouteParams): () => () => void {
  const { deviceId = '', deviceCategory = '', isReconnect, isChangeNetwork } = params;
  const { getState } = useStore<RootState>();
  const navigation = useAppNavigation();
  const { onboardingSuccess } = useSliceActions('Bluetooth');

  function chooseStep() {
    const { onboarding, status, device } = btUniqueDeviceSelector(getState())[deviceId] ?? {};
    const needsUpdateCheck = shouldCheckUpdate({
      onboardingFlag: onboarding,
      cloudStatus: Number(status?.cloud_status),
      manifestVersion: device?.manifest_version ?? '',
    });
    if (needsUpdateCheck) return SCREENS.CHECKING_FOR_UPDATE;
    return DeviceCategoryInfo[deviceCategory]?.hasAccessories
      ? SCREENS.ACCESSORY_SETUP
      : SCREENS.SETUP_COMPLETE;
  }

  return () => {
    // A reconnected appliance needs no more steps. After a change of network, the user returns to the page that shows
    // the network.
    if (isReconnect) return () => onboardingSuccess({ navigation, deviceId, popToTop: isChangeNetwork });
    const next = chooseStep();
    return () => openOnboardingStep(next, { ...getApplianceParams(params), isOnboarding: true });
  };
}
