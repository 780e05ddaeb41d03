import { forgetCredentials } from '@/cloud/signedInUser/credentials';
import { SCREENS } from '@/navigation/screens';
import { authService } from '@/platform/identity';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { userEmailSelector } from '@/state/auth/selectors';
import { isAuthenticated } from '@/state/auth/user';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { open } from './routing/useNavigateTo';
import { signInTracker, signOutTracker } from './workers/operationTrackers';

/**
 * Signs the user out when the identity provider no longer accepts the stored account. Returns a function that stops
 * watching. Possible reasons:
 * - The account was deleted.
 * - Its password or address was changed by mail or on another phone.
 * - The user signed out in another tab.
 */
export function watchInvalidAccount(): () => void {
  return authService.onSignedOut(async ({ isElsewhere }) => {
    // Ignore sign-outs that the app has caused itself. Each sign-in begins with a sign-out, too.
    if (signInTracker.isRunning() || signOutTracker.isRunning() || !isAuthenticated()) return;
    const { dispatch, getState } = getStore();
    const email = userEmailSelector(getState());
    dispatch(authActionCreators.signOutUser(false));
    if (!isElsewhere) await forgetCredentials(email);
    dialogs.hideAll();
    const params = isElsewhere ? { isSignedOutElsewhere: true } : { isSessionLost: true };
    open({ reset: SCREENS.SIGN_IN, params });
  });
}
