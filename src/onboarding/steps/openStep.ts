import { navigationRef, onboardingNavigateTo } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import type { OnboardingRouteParams } from '../params';

/** Leads to a step, back to the one of that name where it is open already. It learns only what is named here. */
export const openStep = (route: ScreenName, params: OnboardingRouteParams): void =>
  onboardingNavigateTo({ route, params: { ...params } });

/** The appliance that a step is about. */
export const getApplianceId = ({ deviceId, peripheral }: OnboardingRouteParams = {}): string | undefined =>
  deviceId || peripheral?.advertisingData?.device_id;

/** The steps that lie open, maybe below the page of a notification, and other than those of one's own. */
export function findOpenSteps(ownKey?: string): { key: string; applianceId?: string } | undefined {
  const routes = navigationRef.getRootState()?.routes;
  const steps = routes?.find(({ key, name }) => name === SCREENS.ONBOARDING_MODAL && key !== ownKey);
  const latest = steps?.params as { params?: OnboardingRouteParams } | undefined;
  return steps && { key: steps.key, applianceId: getApplianceId(latest?.params) };
}
