import { navigationRef, onboardingNavigateTo } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import type { OnboardingRouteParams } from '../params';

/** Opens a step, or returns to it if it is already open. The step gets no other parameters than these. */
export const openOnboardingStep = (route: ScreenName, params: OnboardingRouteParams): void =>
  onboardingNavigateTo({ route, params: { ...params } });

/** Returns the ID of the appliance that a step is about. */
export const getApplianceId = ({ deviceId, peripheral }: OnboardingRouteParams = {}): string | undefined =>
  deviceId || peripheral?.advertisingData?.device_id;

/**
 * Finds other open steps of adding an appliance, for example below a page that a notification has opened. `ownKey` is
 * the key of the route to ignore.
 */
export function findOpenOnboarding(ownKey?: string): { key: string; applianceId?: string } | undefined {
  const routes = navigationRef.getRootState()?.routes;
  const steps = routes?.find(({ key, name }) => name === SCREENS.ONBOARDING_MODAL && key !== ownKey);
  const latest = steps?.params as { params?: OnboardingRouteParams } | undefined;
  return steps && { key: steps.key, applianceId: getApplianceId(latest?.params) };
}
