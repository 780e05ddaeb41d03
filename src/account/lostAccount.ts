import { isRouteCurrent } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { authService } from '@/platform/identity';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { isAuthenticated } from '@/state/auth/user';
import { SIGN_IN } from './routing/destination';
import { open } from './routing/useNavigateTo';
import { signIns, signOuts } from './workers/running';

/**
 * Signs out when the identity provider has no account for the stored user, as after a deletion on another phone.
 * Answers how to stop watching.
 */
export function watchLostAccount(): () => void {
  return authService.onSignedOut(() => {
    // Whoever signs in is signed out at the provider first.
    if (signIns.isRunning() || signOuts.isRunning() || !isAuthenticated()) return;
    getStore().dispatch(authActionCreators.signOutUser(false));
    // The intro leads on by itself, but the provider may take longer to tell than the intro shows.
    if (!isRouteCurrent({ name: SCREENS.INTRO })) open(SIGN_IN);
  });
}
