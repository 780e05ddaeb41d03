import { DeviceCategoryInfo } from '@/base/catalogue/appliancePictures';
import { SCREENS } from '@/navigation/screens';
import type { OnboardingRouteParams } from '../params';
import { describeAppliance } from '../steps/describeAppliance';
import { openStep } from '../steps/openStep';

/** Leads on from the firmware, new or not: a hub's probes come next, everything else is done. The appliance is online by now. */
export function openStepAfterUpdate(params: OnboardingRouteParams): void {
  const { hasAccessories } = DeviceCategoryInfo[params.deviceCategory ?? ''] ?? {};
  const next = hasAccessories ? SCREENS.ACCESSORY_SETUP : SCREENS.SETUP_COMPLETE;
  openStep(next, { ...describeAppliance(params), isOnboarding: true });
}
