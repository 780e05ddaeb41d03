import { forgetCredentials } from '@/cloud/signedInUser/credentials';
import { SCREENS } from '@/navigation/screens';
import { authService } from '@/platform/identity';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { userEmailSelector } from '@/state/auth/selectors';
import { isAuthenticated } from '@/state/auth/user';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { open } from './routing/useNavigateTo';
import { signIns, signOuts } from './workers/running';

/**
 * Signs out when the identity provider has no account for the stored user: it was deleted, its password or address changed, by
 * mail or on another phone, or another tab signed it out. Answers how to stop watching.
 */
export function watchLostAccount(): () => void {
  return authService.onSignedOut(async ({ isElsewhere }) => {
    // A person who signs in is signed out at the provider first.
    if (signIns.isRunning() || signOuts.isRunning() || !isAuthenticated()) return;
    const { dispatch, getState } = getStore();
    const email = userEmailSelector(getState());
    dispatch(authActionCreators.signOutUser(false));
    if (!isElsewhere) await forgetCredentials(email);
    dialogs.hideAll();
    const params = isElsewhere ? { isSignedOutElsewhere: true } : { isSessionLost: true };
    open({ reset: SCREENS.SIGN_IN, params });
  });
}
