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
import { getServiceFailure } from './failure';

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
    yield* put(actions.sendPasswordResetEmailFailed(getServiceFailure(error, resetFailures)));
  }
}

export function* updatePassword({ payload }: ReturnType<typeof actions.updatePassword>) {
  try {
    const account = yield* call(authService.currentUser);
    if (!account) throw Errors.Auth.UserNotFound;
    yield* call(authService.updatePassword, account, payload);
    yield* call(updateCredentials, account.email ?? undefined, { password: payload });
    // A new password ends the tokens that were issued before it.
    yield* checkAndRefreshToken(true);
    yield* put(actions.updatePasswordSuccess());
  } catch (error) {
    authLog.error('updatePassword error:', error);
    // The provider's code, which screens may ask for, but not its English text, which is for developers.
    const { code } = getPromiseError(error);
    yield* put(actions.updatePasswordFailed({ ...getAuthPromiseError(error), code }));
  }
}

async function confirmAccount({ method, credentials }: SignInRequest): Promise<ProviderAccount | null> {
  switch (method) {
    case 'email':
      return authService.reauthenticateWithEmail(credentials.email, credentials.password);
    case 'google':
      return authService.reauthenticateWithGoogle();
    case 'apple':
      return authService.reauthenticateWithApple();
    default:
      method satisfies never;
      throw Errors.Auth.DefaultError({ message: 'Invalid reauthentication method' });
  }
}

/** What the provider knows of the user, with a new token. */
export async function createUserObj({ user }: { user: ProviderAccount }): Promise<AuthUser> {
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
    if (!account) throw Errors.Auth.DefaultError;
    const user = yield* call(createUserObj, { user: account });
    yield* updateStoredUser(account.uid, { ...user, authProviders: extractAuthProviders(account) });
    yield* put(actions.reauthenticateSuccess());
  } catch (error) {
    authLog.error('reauthenticate error:', error);
    const failure = getAuthPromiseError(error, payload.method);
    // Only the password was asked for.
    const isWrong = failure.code === Errors.Auth.InvalidCredential.code;
    yield* put(actions.reauthenticateFailed(isWrong ? Errors.Auth.WrongPassword.promiseError : failure));
  }
}
