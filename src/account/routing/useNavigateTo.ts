import { useMemo } from 'react';
import { getCurrentRoute, navigationService } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector } from '@/state/access/hooks';
import { hasProfilesSelector } from '@/state/featureFlags/profiles';
import { type Destination, getAccountVerified, openToAll, SELECT_DEVICE } from './destination';

export function open(destination: Destination): void {
  if ('reset' in destination) {
    const { reset: name, params } = destination;
    navigationService.resetRoot({ index: 0, routes: [{ name, params }] });
    return;
  }
  const { onboarding: screen, params } = destination;
  const route = { name: SCREENS.ONBOARDING_MODAL, params: { screen, params } };
  // Somebody who has just signed up returns to no page of the way in, also not when the tabs open over the first steps.
  if (openToAll.includes(getCurrentRoute()?.name ?? '')) {
    navigationService.resetRoot({ index: 0, routes: [route] });
  } else navigationService.navigate(route.name, route.params);
}

type Params = Record<string, unknown>;

/** The ways into the onboarding. */
export function useNavigateTo() {
  const hasProfiles = useAppSelector(hasProfilesSelector);
  return useMemo(
    () => ({
      selectDevice: (params?: Params) => open({ ...SELECT_DEVICE, params }),
      setupProfile: (params?: Params) => open({ onboarding: SCREENS.SETUP_PROFILE, params }),
      /** On to what follows once the address is verified. */
      accountVerified: () => open(getAccountVerified(hasProfiles)),
    }),
    [hasProfiles],
  );
}
