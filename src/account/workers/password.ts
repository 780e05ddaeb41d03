/*
 * Handles password resets, password changes and the renewed confirmation of a signed-in user's
 * identity. Each saga answers its action with a success or a failure action, and logs the error
 * before reporting it. Resets go through the auth service of the REST API, while the other two
 * work on the identity provider's account and then bring the data kept by the app into line with
 * it.
 */
import { call, put } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { authLog } from '@/base/log';
import { getTokenExpiration } from '@/base/tokenExpiration';
import { checkAndRefreshToken } from '@/cloud/identityToken';
import { AUTH_SERVICE } from '@/cloud/rest/auth';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { extractAuthProviders, getAuthPromiseError } from '@/cloud/signedInUser/authProviders';
import { updateCredentials } from '@/cloud/signedInUser/credentials';
import { updateStoredUser } from '@/cloud/signedInUser/storedUser';
import { authService } from '@/platform/identity';
import type { ProviderAccount } from '@/platform/identity/types';
import { authActionCreators as actions } from '@/state/auth/actions';
import type { AuthUser, SignInRequest } from '@/state/auth/types';
import { translateServiceError } from './translateServiceError';

/**
 * Text keys for the reset request alone; the other two sagas translate their errors with
 * `getAuthPromiseError`.
 */
const resetFailures = { NotFound: 'errors:auth.unknownEmail', BadRequest: 'errors:auth.invalidEmail' };

export function* sendPasswordResetEmail({
  payload: { email },
}: ReturnType<typeof actions.sendPasswordResetEmail>) {
  try {
    yield* fetchApi({
      ...AUTH_SERVICE,
      functionName: 'sendPasswordReset',
      functionParams: [{ email }],
    });
    yield* put(actions.sendPasswordResetEmailSuccess());
  } catch (error) {
    authLog.error('sendPasswordResetEmail error:', error);
    yield* put(actions.sendPasswordResetEmailFailed(translateServiceError(error, resetFailures)));
  }
}

export function* updatePassword({ payload }: ReturnType<typeof actions.updatePassword>) {
  try {
    const account = yield* call(authService.currentUser);
    // Thrown inside the try, so a missing account also ends in `updatePasswordFailed` and the
    // screen gets an answer.
    if (!account) throw Errors.Auth.UserNotFound;
    // The provider comes first: if it refuses the new password, the throw skips the next line and
    // the stored credentials keep the old one.
    yield* call(authService.updatePassword, account, payload);
    yield* call(updateCredentials, account.email ?? undefined, { password: payload });
    // Request a new token, because a new password invalidates the old ones.
    yield* checkAndRefreshToken(true);
    yield* put(actions.updatePasswordSuccess());
  } catch (error) {
    authLog.error('updatePassword error:', error);
    // Pass on the provider's error code, which screens may check. The provider's English text is for developers only.
    const { code } = getPromiseError(error);
    // `code` must come after the spread to win over the code that `getAuthPromiseError` put there;
    // the other fields stay as translated.
    yield* put(actions.updatePasswordFailed({ ...getAuthPromiseError(error), code }));
  }
}

/**
 * Being async, it also delivers the throw of the default branch as a rejection, which `call`
 * raises inside the caller's try.
 */
async function confirmAccount({ method, credentials }: SignInRequest): Promise<ProviderAccount | null> {
  switch (method) {
    case 'email':
      return authService.reauthenticateWithEmail(credentials.email, credentials.password);
    case 'google':
      return authService.reauthenticateWithGoogle();
    case 'apple':
      return authService.reauthenticateWithApple();
    default:
      // Checked at compile time: adding a fourth method to `SignInRequest` without a case here is
      // a type error.
      method satisfies never;
      throw Errors.Auth.DefaultError({ message: 'Invalid reauthentication method' });
  }
}

/** Returns the user's record with the data of the identity provider and a new token. */
export async function createUserObj({ user }: { user: ProviderAccount }): Promise<AuthUser> {
  // Fetched before the record is built, because `token` and `expires_at` must describe the same
  // token.
  const token = await authService.getUserToken(user);
  return {
    user_id: user.uid,
    email: user.email ?? undefined,
    email_verified: user.emailVerified,
    provider_id: user.providerData[0]?.providerId,
    last_signin_time: user.metadata.lastSignInTime,
    token,
    expires_at: getTokenExpiration(token),
  };
}

export function* reauthenticate({ payload }: ReturnType<typeof actions.reauthenticate>) {
  try {
    const account = yield* call(confirmAccount, payload);
    // A confirmation can resolve to null without throwing. That counts as a failure, so nothing is
    // stored.
    if (!account) throw Errors.Auth.DefaultError;
    const user = yield* call(createUserObj, { user: account });
    // The record is stored before success is dispatched, so whoever reacts to that action comes
    // after the update.
    yield* updateStoredUser(account.uid, { ...user, authProviders: extractAuthProviders(account) });
    yield* put(actions.reauthenticateSuccess());
  } catch (error) {
    authLog.error('reauthenticate error:', error);
    const failure = getAuthPromiseError(error, payload.method);
    // The error code means that the address or the password is wrong. Report a wrong password, because the address is
    // that of the signed-in user.
    const isWrong = failure.code === Errors.Auth.InvalidCredential.code;
    // Just this one code is replaced; other failures pass through as `getAuthPromiseError`
    // returned them for the chosen method.
    yield* put(actions.reauthenticateFailed(isWrong ? Errors.Auth.WrongPassword.promiseError : failure));
  }
}
