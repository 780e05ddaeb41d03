import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { SCREENS } from '@/navigation/screens';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';

/** Which screen sets up one of the oven's functions: newer ovens know by themselves how brown toast gets. */
export function useSetupScreen(deviceId: string) {
  const { isFeatureSupported } = useFeatureCompatibility();
  return (cookingMethod: string) =>
    cookingMethod === CookingMethod.Toast &&
    isFeatureSupported({ feature: FeatureCompatibilityNameEnum.ToastPresets, deviceId })
      ? SCREENS.OVEN_MANUAL_TOAST
      : SCREENS.OVEN_MANUAL;
}
