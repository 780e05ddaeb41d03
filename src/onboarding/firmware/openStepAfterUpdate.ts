import { DeviceCategoryInfo } from '@/base/catalogue/appliancePictures';
import { SCREENS } from '@/navigation/screens';
import type { OnboardingRouteParams } from '../params';
import { getApplianceParams } from '../steps/getApplianceParams';
import { openOnboardingStep } from '../steps/openOnboardingStep';

/**
 * Opens the step after the firmware check or update. For a hub, this is the set-up of its probes. For other appliances,
 * the set-up is complete, because they are already online.
 */
export function openStepAfterUpdate(params: OnboardingRouteParams): void {
  const { hasAccessories } = DeviceCategoryInfo[params.deviceCategory ?? ''] ?? {};
  const next = hasAccessories ? SCREENS.ACCESSORY_SETUP : SCREENS.SETUP_COMPLETE;
  openOnboardingStep(next, { ...getApplianceParams(params), isOnboarding: true });
}
