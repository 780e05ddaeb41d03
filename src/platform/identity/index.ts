import type { Persistence } from 'firebase/auth';
import { Platform } from 'react-native';
import { createAuthService } from './provider';
import { secureStorage } from './secureStorage';
import { signInWithToken } from './socialCredential';
import type { IdentitySdk } from './types';

/** Only the SDK's phone build has it, which its types leave out. */
type PhoneSdk = IdentitySdk & { getReactNativePersistence(storage: typeof secureStorage): Persistence };

export const authService = createAuthService({
  choosePersistence: (sdk) => (sdk as PhoneSdk).getReactNativePersistence(secureStorage),
  // The kits load when somebody presses their button.
  signInWithSocial: signInWithToken(async (method) => {
    if (method === 'google') return (await import('./google')).signInWithGoogle();
    return (await import('./apple')).signInWithApple();
  }),
  forgetSocialAccount: async () => (await import('./google')).forgetGoogleAccount(),
  isAppleSignInSupported: Platform.OS === 'ios',
});
