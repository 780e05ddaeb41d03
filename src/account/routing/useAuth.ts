import { useMemo } from 'react';
import { signOuts } from '@/account/workers/running';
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
import { type Destination, getAfterAuth, isNewAccount, MAIN, SELECT_DEVICE, SIGN_IN } from './destination';
import { askForShares } from './invitations';
import { open } from './useNavigateTo';

const INVITATION: Destination = { reset: SCREENS.APPLIANCE_SHARE_INVITATION };

const readUser = () => userSelector(getStore().getState());

function findAfterAuth(screen: ScreenName, isGuest = false): Destination {
  try {
    const state = getStore().getState();
    return getAfterAuth({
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

/** Where the app goes after the intro, a sign-in, a sign-up, the verification of the address or the profile. */
export function useAuth({ screen }: { screen: ScreenName }) {
  return useMemo(() => {
    const isLeaving = () => Boolean(readUser().leaving) || signOuts.isRunning();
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
          return findAfterAuth(screen, isGuest);
      }
    }

    async function checkInvitations(): Promise<void> {
      const asking = getCurrentRoute()?.key;
      const { isInvited, isGuest, isLate } = await askForShares(readUser());
      // A person who has gone elsewhere meanwhile stays there.
      if (getCurrentRoute()?.key === asking) open(isInvited ? INVITATION : getNext(isGuest));
      // Whoever was let in before their invitations were known sees them as soon as they come.
      if (isLate) getStore().dispatch(deviceActionCreators.syncSharedDevices({ shouldNavigate: true }));
    }

    return {
      async handlePostAuth(): Promise<void> {
        if (isNewAccount(screen, readUser())) open(findAfterAuth(screen));
        else await checkInvitations();
      },
      /** Asks for invitations while the splash shows. A later answer holds nobody up. */
      async handlePostIntro(splashMs: number): Promise<void> {
        let isInvited = false;
        if (getAfterIntro() === MAIN) {
          askForShares(readUser()).then((answer) => {
            isInvited = answer.isInvited;
          });
        }
        await wait(splashMs);
        // A link or a notification may have opened something.
        if (!isRouteCurrent({ name: SCREENS.INTRO })) return;
        const next = getAfterIntro();
        open(isInvited && next === MAIN ? INVITATION : next);
      },
      handlePostSetupProfile: checkInvitations,
    };
  }, [screen]);
}
