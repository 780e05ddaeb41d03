import { navigationRef, onboardingNavigateTo } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import type { OnboardingRouteParams } from '../params';

/** Leads to a step, back to the one of that name where it is open already. It learns only what is named here. */
export const openStep = (route: ScreenName, params: OnboardingRouteParams): void =>
  onboardingNavigateTo({ route, params: { ...params } });

/** The appliance that a step is about. */
export const getApplianceId = ({ deviceId, peripheral }: OnboardingRouteParams = {}): string | undefined =>
  deviceId || peripheral?.advertisingData?.device_id;

/** The steps that lie open, maybe below the page of a notification. */
export function findOpenSteps(): { applianceId?: string } | undefined {
  const steps = navigationRef.getRootState()?.routes.find(({ name }) => name === SCREENS.ONBOARDING_MODAL);
  const latest = steps?.params as { params?: OnboardingRouteParams } | undefined;
  return steps && { applianceId: getApplianceId(latest?.params) };
}
