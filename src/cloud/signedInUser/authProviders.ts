import { AppError, Errors, isPromiseErrorLike, type PromiseError } from '@/base/errors';
import { AppConstants } from '@/platform/appConstants';
import type { AuthMethod, AuthProvider, AuthUser } from '@/state/auth/types';

const known: readonly string[] = ['password', 'google.com', 'apple.com'] satisfies AuthProvider[];

/** Returns the account's sign-in methods that the app knows. */
export function extractAuthProviders(
  user: { providerData?: readonly { providerId: string }[] } | null | undefined,
): AuthProvider[] {
  const providers = (user?.providerData ?? []).map(({ providerId }) => providerId);
  return providers.filter((id): id is AuthProvider => known.includes(id));
}

export function isSocialAuthMethod(method: AuthMethod | undefined): boolean {
  return method === 'google' || method === 'apple';
}

const socialProviders: Partial<Record<AuthMethod, string>> = { google: 'Google', apple: 'Apple' };

export function getAuthProviderInfo({
  authProviders,
  authMethod,
}: Pick<AuthUser, 'authProviders' | 'authMethod'>) {
  return {
    hasPassword: authProviders?.includes('password') ?? false,
    isLoggedInWithSocialAuth: isSocialAuthMethod(authMethod),
    /** Name of the provider, if the user signed in with Google or Apple. */
    socialProvider: authMethod && socialProviders[authMethod],
  };
}

const byCode = new Map(
  [
    Errors.Auth.InvalidEmail,
    Errors.Auth.UserNotFound,
    Errors.Auth.WrongPassword,
    Errors.Auth.TooManyRequests,
    Errors.Auth.EmailAlreadyInUse,
    // Newer error code, which doesn't say whether the address or the password is wrong.
    Errors.Auth.InvalidCredential,
    Errors.Auth.RequiresRecentLogin,
  ].map((entry) => [entry.code, entry]),
);

/** Error codes for a missing connection, and for a service that didn't respond. */
const UNREACHABLE = ['auth/network-request-failed', 'auth/timeout', AppConstants.Error.Server.code];

const unreachable = Errors.Auth.DefaultError({
  message: 'Something went wrong. Try closing the app or checking your internet connection.',
  translationKey: 'common:error.somethingWentWrong',
});

/** Converts an error to a failure with a text that users understand. */
export function getAuthPromiseError(error: unknown, method?: AuthMethod): PromiseError {
  if (AppError.isAppError(error)) return error.promiseError;
  const code = isPromiseErrorLike(error) ? error.code : undefined;
  if (typeof code === 'string' && UNREACHABLE.includes(code)) return unreachable.promiseError;
  // Return the general error for Google and Apple accounts. For them, this code means that their token was rejected.
  if (code === Errors.Auth.InvalidCredential.code && isSocialAuthMethod(method)) {
    return Errors.Auth.DefaultError.promiseError;
  }
  return ((code && byCode.get(code)) || Errors.Auth.DefaultError).promiseError;
}
