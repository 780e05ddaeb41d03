import { signInWithPopup } from './popup';
import { createAuthService } from './provider';

export const authService = createAuthService({
  choosePersistence: (sdk) => [
    sdk.indexedDBLocalPersistence,
    // Used in private windows, where some browsers offer no database.
    sdk.browserLocalPersistence,
  ],
  signInWithSocial: signInWithPopup,
  isAppleSignInSupported: true,
});
