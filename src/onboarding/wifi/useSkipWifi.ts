import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import type { OnboardingRouteParams } from '../params';
import { openOnboardingStep } from '../steps/openOnboardingStep';

/** Returns a function that skips the Wi-Fi of a cooker or a hub. An appliance that has a network keeps it. */
export function useSkipWifi(params: OnboardingRouteParams) {
  const { goBack } = useAppNavigation();
  return () => {
    const { deviceId, deviceCategory, isReconnect, isChangeNetwork, analytics } = params;
    if (isChangeNetwork) goBack();
    else openOnboardingStep(SCREENS.SKIP_WIFI, { deviceId, deviceCategory, isReconnect, analytics });
  };
}
