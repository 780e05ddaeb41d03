import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { SCREENS } from '@/navigation/screens';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';

/**
 * Returns the screen that sets up a cooking function. Newer ovens have toast presets and a separate screen for them.
 */
export function useSetupScreen(deviceId: string) {
  const { isFeatureSupported } = useFeatureCompatibility();
  return (cookingMethod: string) =>
    cookingMethod === CookingMethod.Toast &&
    isFeatureSupported({ feature: FeatureCompatibilityNameEnum.ToastPresets, deviceId })
      ? SCREENS.OVEN_MANUAL_TOAST
      : SCREENS.OVEN_MANUAL;
}
