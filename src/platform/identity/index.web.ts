import { signInWithPopup } from './popup';
import { createAuthService } from './provider';

export const authService = createAuthService({
  choosePersistence: (sdk) => [
    sdk.indexedDBLocalPersistence,
    // For private windows of browsers that keep no database there.
    sdk.browserLocalPersistence,
  ],
  signInWithSocial: signInWithPopup,
  isAppleSignInSupported: true,
});
