/*
 * Signs in, or confirms an account that is already signed in, through the SDK's popup window. The
 * method selects the provider, and the result holds the SDK's credential and a display name built
 * from the profile. Each failure is logged. Cancellations become one error of the app, and other
 * errors pass unchanged.
 */
import { Errors, isErrorWithCode } from '@/base/errors';
import { authLog } from '@/base/log';
import { buildDisplayName } from './rules';
import type { IdentityConnection, SocialMethod, SocialSignIn } from './types';

/**
 * The second code occurs when a new popup replaces one that is still open.
 */
const CANCELLED = ['auth/popup-closed-by-user', 'auth/cancelled-popup-request', 'auth/user-cancelled'];

/**
 * Apple's email and name must be requested with scopes. The SDK's provider for Google asks for the
 * basic profile by itself.
 */
function createProvider({ sdk }: IdentityConnection, method: SocialMethod) {
  if (method === 'google') return new sdk.GoogleAuthProvider();
  const provider = new sdk.OAuthProvider('apple.com');
  provider.addScope('email');
  provider.addScope('name');
  return provider;
}

/** Signs in on the web page of Google or Apple, which opens in a separate window. */
export const signInWithPopup: SocialSignIn = async (method, connection, account) => {
  const { sdk, auth } = connection;
  const provider = createProvider(connection, method);
  // Passed with each call, because the connection is set up without a resolver and the SDK can't
  // open a popup without one.
  const resolver = sdk.browserPopupRedirectResolver;
  try {
    const credential = account
      ? await sdk.reauthenticateWithPopup(account, provider, resolver)
      : await sdk.signInWithPopup(auth, provider, resolver);
    // The profile may be missing. Both names are then undefined, and the sign-in still succeeds.
    const { given_name, family_name } = (sdk.getAdditionalUserInfo(credential)?.profile ?? {}) as Record<
      string,
      string | undefined
    >;
    return { credential, displayName: buildDisplayName(given_name, family_name) };
  } catch (error) {
    const code = isErrorWithCode(error) ? error.code : undefined;
    authLog.error('signInWithPopup failed:', { method, code });
    throw CANCELLED.includes(String(code)) ? Errors.Auth.Cancelled : error;
  }
};
