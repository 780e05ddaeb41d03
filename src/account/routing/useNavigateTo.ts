import { useMemo } from 'react';
import { getCurrentRoute, navigationService } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector } from '@/state/access/hooks';
import { hasProfilesSelector } from '@/state/featureFlags/profiles';
import { type Destination, getPostVerifyDestination, publicScreens, SELECT_DEVICE } from './destination';

export function open(destination: Destination): void {
  if ('reset' in destination) {
    const { reset: name, params } = destination;
    navigationService.resetRoot({ index: 0, routes: [{ name, params }] });
    return;
  }
  const { onboarding: screen, params } = destination;
  const route = { name: SCREENS.ONBOARDING_MODAL, params: { screen, params } };
  // Remove the sign-in and sign-up screens, so that "Back" can't return to them, not even from the tabs later.
  if (publicScreens.includes(getCurrentRoute()?.name ?? '')) {
    navigationService.resetRoot({ index: 0, routes: [route] });
  } else navigationService.navigate(route.name, route.params);
}

type Params = Record<string, unknown>;

/** Returns functions that open screens of the onboarding. */
export function useNavigateTo() {
  const hasProfiles = useAppSelector(hasProfilesSelector);
  return useMemo(
    () => ({
      selectDevice: (params?: Params) => open({ ...SELECT_DEVICE, params }),
      setupProfile: (params?: Params) => open({ onboarding: SCREENS.SETUP_PROFILE, params }),
      accountVerified: () => open(getPostVerifyDestination(hasProfiles)),
    }),
    [hasProfiles],
  );
}
