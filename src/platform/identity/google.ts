/*
 * Signs in and out with Google's library for phones. Both functions configure the library first,
 * so neither depends on the other having run. A sign-in then checks for Play Services, asks for an
 * account and returns its token, email and display name. Its failures are logged by code and
 * replaced with errors of the app, while those of a sign-out reach the caller as they are.
 */
import { GoogleSignin, statusCodes } from '@react-native-google-signin/google-signin';
import { config } from '@/base/config';
import { AppError, Errors, isErrorWithCode } from '@/base/errors';
import { authLog } from '@/base/log';
import { buildDisplayName } from './rules';
import type { SocialSignInResult } from './types';

export function configureGoogleAuthService(): void {
  GoogleSignin.configure({ webClientId: config.GOOGLE_WEB_CLIENT_ID });
}

const known = new Map([
  [statusCodes.SIGN_IN_CANCELLED, Errors.Auth.Cancelled],
  [statusCodes.IN_PROGRESS, Errors.Auth.GoogleSignInInProgress],
  [statusCodes.PLAY_SERVICES_NOT_AVAILABLE, Errors.Auth.GooglePlayServicesNotAvailable],
]);

export async function signInWithGoogle(): Promise<SocialSignInResult> {
  try {
    configureGoogleAuthService();
    await GoogleSignin.hasPlayServices({ showPlayServicesUpdateDialog: true });
    const { type, data } = await GoogleSignin.signIn();
    // The library reports this cancellation as a result with `data` null, not as an error, so the
    // check must come before `data` is taken apart.
    if (type === 'cancelled') throw Errors.Auth.Cancelled;
    const { idToken, user } = data;
    if (!idToken) throw Errors.Auth.NoIdentityToken;
    return { idToken, email: user.email, displayName: buildDisplayName(user.givenName, user.familyName) };
  } catch (error) {
    const code = isErrorWithCode(error) ? error.code : undefined;
    authLog.error('signInWithGoogle failed:', { code });
    // A cancellation or a missing token is already an error of the app by now. The lookup below is
    // for the library's own errors.
    if (AppError.isAppError(error)) throw error;
    throw known.get(String(code)) ?? Errors.Unknown;
  }
}

/**
 * Signs out of Google on this phone. Otherwise Android would sign in the next user to the same account without asking.
 */
export async function signOutOfGoogle(): Promise<void> {
  configureGoogleAuthService();
  await GoogleSignin.signOut();
}
