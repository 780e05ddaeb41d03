import type { Persistence } from 'firebase/auth';
import { Platform } from 'react-native';
import { createAuthService } from './provider';
import { secureStorage } from './secureStorage';
import { createTokenSignIn } from './socialCredential';
import type { IdentitySdk } from './types';

/** `getReactNativePersistence` only exists in the SDK's build for phones. The SDK's types omit it. */
type PhoneSdk = IdentitySdk & { getReactNativePersistence(storage: typeof secureStorage): Persistence };

export const authService = createAuthService({
  choosePersistence: (sdk) => (sdk as PhoneSdk).getReactNativePersistence(secureStorage),
  // Load the libraries of Google and Apple only when the user presses their button.
  signInWithSocial: createTokenSignIn(async (method) => {
    if (method === 'google') return (await import('./google')).signInWithGoogle();
    return (await import('./apple')).signInWithApple();
  }),
  signOutOfSocialAccount: async () => (await import('./google')).signOutOfGoogle(),
  isAppleSignInSupported: Platform.OS === 'ios',
});
