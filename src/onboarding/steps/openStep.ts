import { navigationRef, onboardingNavigateTo } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import type { OnboardingRouteParams } from '../params';

/** Leads to a step, back to the one of that name where it is open already. It learns only what is named here. */
export const openStep = (route: ScreenName, params: OnboardingRouteParams): void =>
  onboardingNavigateTo({ route, params: { ...params } });

/** Whether the steps lie open, maybe below the page of a notification. */
export const areStepsOpen = (): boolean =>
  navigationRef.getRootState()?.routes.some(({ name }) => name === SCREENS.ONBOARDING_MODAL) === true;
