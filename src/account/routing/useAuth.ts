import { useMemo } from 'react';
import { signOutTracker } from '@/account/workers/operationTrackers';
import { systemLog } from '@/base/log';
import { ONBOARDING } from '@/base/onboardingKeys';
import { wait } from '@/base/wait';
import { getCurrentRoute, isRouteCurrent } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { getStorageString } from '@/state/access/storage';
import { getStore } from '@/state/access/store';
import { userSelector } from '@/state/auth/selectors';
import { isAuthenticated } from '@/state/auth/user';
import { deviceActionCreators } from '@/state/device/actions';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { hasProfilesSelector } from '@/state/featureFlags/profiles';
import {
  type Destination,
  getPostAuthDestination,
  isNewAccount,
  MAIN,
  SELECT_DEVICE,
  SIGN_IN,
} from './destination';
import { fetchInvitationSummary } from './invitations';
import { open } from './useNavigateTo';

const INVITATION: Destination = { reset: SCREENS.APPLIANCE_SHARE_INVITATION };

const readUser = () => userSelector(getStore().getState());

function findPostAuthDestination(screen: ScreenName, isGuest = false): Destination {
  try {
    const state = getStore().getState();
    return getPostAuthDestination({
      screen,
      user: userSelector(state),
      isIntroDone: Boolean(getStorageString(ONBOARDING.COMPLETED)),
      hasAppliances: isGuest || Object.keys(uniqueDevicesSelector(state)).length > 0,
      hasProfiles: hasProfilesSelector(state),
    });
  } catch (error) {
    systemLog.error('Failed to retrieve onboarding flag', error);
    return MAIN;
  }
}

/**
 * Returns functions that open the next screen after the intro, a sign-in, a sign-up, the verification of the address or
 * the profile set-up.
 */
export function useAuth({ screen }: { screen: ScreenName }) {
  return useMemo(() => {
    const isLeaving = () => Boolean(readUser().leaving) || signOutTracker.isRunning();
    const getAfterIntro = () => (isLeaving() || !isAuthenticated() ? SIGN_IN : MAIN);

    function getNext(isGuest: boolean): Destination {
      switch (screen) {
        case SCREENS.INTRO:
        case SCREENS.VERIFY_LATER:
          return getAfterIntro();
        case SCREENS.SETUP_PROFILE:
        case SCREENS.VERIFY_ACCOUNT:
          return SELECT_DEVICE;
        default:
          return findPostAuthDestination(screen, isGuest);
      }
    }

    async function checkInvitations(): Promise<void> {
      const initialRouteKey = getCurrentRoute()?.key;
      const { isInvited, isGuest, hasTimedOut } = await fetchInvitationSummary(readUser());
      // Stay on the current screen if the user has opened another one meanwhile.
      if (getCurrentRoute()?.key === initialRouteKey) open(isInvited ? INVITATION : getNext(isGuest));
      // The service didn't return the invitations in time. Request them again, and open them when they arrive.
      if (hasTimedOut) getStore().dispatch(deviceActionCreators.syncSharedDevices({ shouldNavigate: true }));
    }

    return {
      async handlePostAuth(): Promise<void> {
        if (isNewAccount(screen, readUser())) open(findPostAuthDestination(screen));
        else await checkInvitations();
      },
      /** Requests invitations while the splash screen is visible. Ignores them if they arrive after that. */
      async handlePostIntro(splashMs: number): Promise<void> {
        let isInvited = false;
        if (getAfterIntro() === MAIN) {
          fetchInvitationSummary(readUser()).then((answer) => {
            isInvited = answer.isInvited;
          });
        }
        await wait(splashMs);
        // Do nothing if a link or a notification has opened another screen.
        if (!isRouteCurrent({ name: SCREENS.INTRO })) return;
        const next = getAfterIntro();
        open(isInvited && next === MAIN ? INVITATION : next);
      },
      handlePostSetupProfile: checkInvitations,
    };
  }, [screen]);
}
