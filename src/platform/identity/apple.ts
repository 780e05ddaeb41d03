/*
 * Runs the phone's Apple sign-in and returns the token, email, display name and nonce. The check
 * for support comes first, then the request with the hashed nonce. Failures of either step end in
 * one catch block, which logs just the error's code and throws an error of the app.
 */
import { AppleAuthenticationScope, isAvailableAsync, signInAsync } from 'expo-apple-authentication';
import { CryptoDigestAlgorithm, digestStringAsync, randomUUID } from 'expo-crypto';
import { AppError, Errors, isErrorWithCode } from '@/base/errors';
import { authLog } from '@/base/log';
import { buildDisplayName } from './rules';
import type { SocialSignInResult } from './types';

/**
 * Translates the codes of Apple's library. An error with another code, or with none, becomes
 * Errors.Unknown.
 */
const known = new Map<unknown, Error>([
  ['ERR_REQUEST_CANCELED', Errors.Auth.Cancelled],
  ['ERR_REQUEST_FAILED', Errors.Auth.SignInFailed],
  ['ERR_INVALID_RESPONSE', Errors.Auth.InvalidResponse],
  ['ERR_REQUEST_NOT_HANDLED', Errors.RequestFailed],
]);

export async function signInWithApple(): Promise<SocialSignInResult> {
  try {
    if (!(await isAvailableAsync())) throw Errors.Auth.AppleNotSupported;
    // Send Apple a hash of the nonce, and the identity provider the nonce itself. A stolen token is useless without the
    // nonce.
    const nonce = randomUUID();
    const { identityToken, email, fullName } = await signInAsync({
      requestedScopes: [AppleAuthenticationScope.EMAIL, AppleAuthenticationScope.FULL_NAME],
      nonce: await digestStringAsync(CryptoDigestAlgorithm.SHA256, nonce),
    });
    if (!identityToken) throw Errors.Auth.NoIdentityToken;
    // Apple shares the email and name just at a person's first sign-in to the app, so later
    // results usually lack both.
    return {
      idToken: identityToken,
      email: email ?? undefined,
      displayName: buildDisplayName(fullName?.givenName, fullName?.familyName),
      nonce,
    };
  } catch (error) {
    const code = isErrorWithCode(error) ? error.code : undefined;
    authLog.error('signInWithApple failed:', { code });
    // AppleNotSupported and NoIdentityToken are thrown inside the try block and arrive here too.
    // They must pass unchanged, before the lookup by code.
    if (AppError.isAppError(error)) throw error;
    throw known.get(code) ?? Errors.Unknown;
  }
}
