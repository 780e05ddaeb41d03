import { onboardingNavigateTo } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import type { OnboardingRouteParams } from '../params';

/** Leads to a step, back to the one of that name where it is open already. It learns only what is named here. */
export const openStep = (route: ScreenName, params: OnboardingRouteParams): void =>
  onboardingNavigateTo({ route, params: { ...params } });
