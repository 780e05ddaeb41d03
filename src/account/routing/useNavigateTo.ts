import { useMemo } from 'react';
import { navigationService } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector } from '@/state/access/hooks';
import { hasProfilesSelector } from '@/state/featureFlags/profiles';
import { type Destination, getAccountVerified, SELECT_DEVICE } from './destination';

export function open(destination: Destination): void {
  if ('reset' in destination) {
    const { reset: name, params } = destination;
    navigationService.resetRoot({ index: 0, routes: [{ name, params }] });
  } else {
    const { onboarding: screen, params } = destination;
    navigationService.navigate(SCREENS.ONBOARDING_MODAL, { screen, params });
  }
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
