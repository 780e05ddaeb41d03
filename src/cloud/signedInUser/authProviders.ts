import { AppError, Errors, isPromiseErrorLike, type PromiseError } from '@/base/errors';
import { AppConstants } from '@/platform/appConstants';
import type { AuthMethod, AuthProvider, AuthUser } from '@/state/auth/types';

const known: readonly string[] = ['password', 'google.com', 'apple.com'] satisfies AuthProvider[];

/** The ways of signing in that an account has at the identity provider. */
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
    /** The provider's name, where the person signed in with one. */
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
    // The provider's newer answer, which doesn't tell which of the two is wrong.
    Errors.Auth.InvalidCredential,
    Errors.Auth.RequiresRecentLogin,
  ].map((entry) => [entry.code, entry]),
);

/** From the identity provider, and from a service that gave no answer. */
const UNREACHABLE = ['auth/network-request-failed', 'auth/timeout', AppConstants.Error.Server.code];

const unreachable = Errors.Auth.DefaultError({
  message: 'Something went wrong. Try closing the app or checking your internet connection.',
  translationKey: 'common:error.somethingWentWrong',
});

/** What a failed account action carries, with a text that a person understands. */
export function getAuthPromiseError(error: unknown, method?: AuthMethod): PromiseError {
  if (AppError.isAppError(error)) return error.promiseError;
  const code = isPromiseErrorLike(error) ? error.code : undefined;
  if (typeof code === 'string' && UNREACHABLE.includes(code)) return unreachable.promiseError;
  // Of an account of Google or Apple, the same code says that their token was refused.
  if (code === Errors.Auth.InvalidCredential.code && isSocialAuthMethod(method)) {
    return Errors.Auth.DefaultError.promiseError;
  }
  return ((code && byCode.get(code)) || Errors.Auth.DefaultError).promiseError;
}
