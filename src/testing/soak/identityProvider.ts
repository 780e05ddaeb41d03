/*
 * Replaces methods of the app's `authService` with fakes that share one variable, the account
 * signed in on the phone. Tokens are issued for that account, so signing in or out decides what
 * later token requests return.
 */
import { expect, vi } from 'vitest';
import { authService } from '@/platform/identity';
import type { ProviderAccount } from '@/platform/identity/types';
import { authActionCreators as auth } from '@/state/auth/actions';
import type { Account } from '../../../simulator/identity/accounts';
import { issueIdToken } from '../../../simulator/identity/tokens';
import type { Home } from './homeSimulation';

/** Fake of the identity provider. It knows which user is logged in on the phone. */
export function createIdentityProvider({
  ann,
  cloud,
  now,
  line,
  dispatch,
  getState,
  pass,
}: Pick<Home, 'ann' | 'cloud' | 'now' | 'line' | 'dispatch' | 'getState' | 'pass'>) {
  let current: Account | undefined = ann;
  let notifySignedOut: Parameters<typeof authService.onSignedOut>[0] = () => {};
  // Uses the real time in whole seconds, so a phone clock that is set wrong doesn't shift the
  // token's times.
  const issue = () =>
    current ? issueIdToken(cloud, current, 'google.com', Math.floor(now() / 1000)) : undefined;
  // Takes the place of the simulation's own fake, which issues tokens for Ann even after she has
  // logged out.
  vi.spyOn(authService, 'refreshToken').mockImplementation(async () => {
    if (!line.isUp) throw new Error('auth/network-request-failed');
    return { token: issue() };
  });
  // Works offline too, unlike `refreshToken`, and returns an empty string when nobody is logged
  // in.
  vi.spyOn(authService, 'getUserToken').mockImplementation(async () => issue() ?? '');
  vi.spyOn(authService, 'onSignedOut').mockImplementation((listener) => {
    notifySignedOut = listener;
    return () => {};
  });
  const logOut = async () => {
    // Clear the account first, so that a listener asking for a token already finds nobody logged
    // in.
    current = undefined;
    notifySignedOut({ isElsewhere: false });
  };
  vi.spyOn(authService, 'signOut').mockImplementation(logOut);
  return {
    /** Logs the user out, as when the password was changed on another phone. */
    logOut,
    async signIn(account: Account) {
      // The account changes only when the app calls this, not when the test dispatches the action.
      vi.spyOn(authService, 'signInWithGoogle').mockImplementation(async () => {
        current = account;
        return { user: { providerData: [] } as unknown as ProviderAccount, isNewUser: false };
      });
      dispatch(auth.signIn({ method: 'google' }));
      // Simulated timers advance only in `pass`, so the sign-in gets a simulated minute to finish
      // before the check.
      await pass(60);
      expect(getState().Auth.user.user_id).toBe(account.id);
    },
  };
}
