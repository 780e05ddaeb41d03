/*
 * Tests how the results and errors of the phone libraries for Google and Apple are translated. The
 * libraries are replaced with mocks, and each test queues one answer or failure before it calls
 * the sign-in. Expected errors are compared by identity, so the app's own error objects must come
 * out, not copies.
 */
import { GoogleSignin } from '@react-native-google-signin/google-signin';
import { isAvailableAsync, signInAsync } from 'expo-apple-authentication';
import { expect, test, vi } from 'vitest';
import { Errors } from '@/base/errors';
import { signInWithApple } from './apple';
import { signInWithGoogle } from './google';

vi.mock('@react-native-google-signin/google-signin', () => ({
  GoogleSignin: {
    configure: vi.fn(),
    hasPlayServices: vi.fn(),
    signIn: vi.fn(),
    signOut: vi.fn(async () => null),
  },
  statusCodes: { SIGN_IN_CANCELLED: '12501', IN_PROGRESS: 'busy', PLAY_SERVICES_NOT_AVAILABLE: 'play' },
}));
vi.mock('expo-apple-authentication', () => ({
  AppleAuthenticationScope: { FULL_NAME: 0, EMAIL: 1 },
  isAvailableAsync: vi.fn(async () => true),
  signInAsync: vi.fn(),
}));
vi.mock('expo-crypto', () => ({
  CryptoDigestAlgorithm: { SHA256: 'SHA-256' },
  digestStringAsync: async (algorithm: string, text: string) => `${algorithm} of ${text}`,
  randomUUID: () => 'nonce',
}));

/**
 * Builds an error like those of the libraries, which are told apart by `code` and not by their
 * message.
 */
const failure = (code: string) => Object.assign(new Error('from the kit'), { code });

test.each([
  [failure('12501'), Errors.Auth.Cancelled],
  [failure('busy'), Errors.Auth.GoogleSignInInProgress],
  [failure('play'), Errors.Auth.GooglePlayServicesNotAvailable],
  [failure('other'), Errors.Unknown],
])('Google’s %o becomes an error of the app', async (error, expected) => {
  vi.mocked(GoogleSignin.signIn).mockRejectedValueOnce(error);
  await expect(signInWithGoogle()).rejects.toBe(expected);
});

test('a sign-in with Google is cancelled, has no token, or succeeds', async () => {
  const signIn = vi.mocked(GoogleSignin.signIn);
  // A cancellation can arrive as this result or as the rejection tested above. Both must give the
  // same error.
  signIn.mockResolvedValueOnce({ type: 'cancelled', data: null });
  await expect(signInWithGoogle()).rejects.toBe(Errors.Auth.Cancelled);

  const user = {
    id: '1',
    name: null,
    photo: null,
    email: 'ann@example.com',
    givenName: 'Ann',
    familyName: 'Doe',
  };
  const data = { user, scopes: [], serverAuthCode: null };
  signIn.mockResolvedValueOnce({ type: 'success', data: { ...data, idToken: null } });
  await expect(signInWithGoogle()).rejects.toBe(Errors.Auth.NoIdentityToken);

  signIn.mockResolvedValueOnce({ type: 'success', data: { ...data, idToken: 'token' } });
  const answer = { idToken: 'token', email: 'ann@example.com', displayName: 'Doe, Ann' };
  expect(await signInWithGoogle()).toEqual(answer);
});

test('a sign-out also signs out of Google, so that the next user can choose an account', async () => {
  // The extension selects the version for phones, the one that passes a sign-out of Google to the
  // service. That step runs before the account is looked up, so it is reached even if the rest
  // fails.
  const { authService } = await import('./index.ts');
  // Ignore errors of the other steps, which need the identity provider's library for phones.
  await authService.signOut().catch(() => {});
  expect(GoogleSignin.signOut).toHaveBeenCalledOnce();
});

// The last code isn't in the table of apple.ts and tests the fallback.
test.each([
  ['ERR_REQUEST_CANCELED', Errors.Auth.Cancelled],
  ['ERR_REQUEST_FAILED', Errors.Auth.SignInFailed],
  ['ERR_INVALID_RESPONSE', Errors.Auth.InvalidResponse],
  ['ERR_REQUEST_NOT_HANDLED', Errors.RequestFailed],
  ['ERR_REQUEST_UNKNOWN', Errors.Unknown],
])('Apple’s %s becomes an error of the app', async (code, expected) => {
  vi.mocked(signInAsync).mockRejectedValueOnce(failure(code));
  await expect(signInWithApple()).rejects.toBe(expected);
});

test('Apple gets a hash of the nonce, and the identity provider gets the nonce itself', async () => {
  // The cast allows an answer with just the fields that the sign-in reads.
  const answer = { identityToken: 'token', email: null, fullName: null } as Awaited<
    ReturnType<typeof signInAsync>
  >;
  vi.mocked(signInAsync).mockResolvedValueOnce(answer);
  const result = { idToken: 'token', email: undefined, displayName: null, nonce: 'nonce' };
  expect(await signInWithApple()).toEqual(result);
  // The scopes are the mock's numbers: EMAIL is 1 and FULL_NAME is 0, in the order of the request.
  expect(signInAsync).toHaveBeenLastCalledWith({ requestedScopes: [1, 0], nonce: 'SHA-256 of nonce' });

  // Applies to one call. Otherwise the mock reports that Apple's sign-in is available.
  vi.mocked(isAvailableAsync).mockResolvedValueOnce(false);
  await expect(signInWithApple()).rejects.toBe(Errors.Auth.AppleNotSupported);
});
