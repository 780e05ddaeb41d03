import type { Persistence, UserCredential } from 'firebase/auth';
import { config } from '@/base/config';
import { authLog } from '@/base/log';
import { wait } from '@/base/wait';
import { notifications } from '@/platform/notifications';
import { validateEmailAndPassword } from './rules';
import { createTokenSignIn } from './socialCredential';
import { getTestSignIn } from './testUsers';
import type {
  AuthService,
  IdentityConnection,
  IdentitySdk,
  ProviderAccount,
  SignInResult,
  SocialMethod,
  SocialSignIn,
} from './types';

const RETRY_MS = 30_000;

interface PlatformSide {
  choosePersistence(sdk: IdentitySdk): Persistence | Persistence[];
  signInWithSocial: SocialSignIn;
  /** Signs out of the phone's own libraries for Google and Apple accounts. */
  signOutOfSocialAccount?: () => Promise<void>;
  isAppleSignInSupported: boolean;
}

/** Type of the SDK's stores. The SDK's own type doesn't show this method. */
type Store = new () => { _get(key: string): Promise<unknown> };

/**
 * Returns a store that is listed in `unread` until it has responded. The SDK treats a store that fails as empty,
 * although it may contain a session. For example, a browser's database may still be blocked by the previous page, and a
 * phone's secure storage can't be read between a restart and the first unlocking.
 */
function recordFailures(persistence: Persistence, unread: Set<Persistence>): Persistence {
  return class extends (persistence as unknown as Store) {
    override async _get(key: string) {
      unread.add(persistence);
      const value = await super._get(key);
      unread.delete(persistence);
      return value;
    }
  } as unknown as Persistence;
}

function toSignInResult({ sdk }: IdentityConnection, credential: UserCredential): SignInResult {
  return { user: credential.user, isNewUser: sdk.getAdditionalUserInfo(credential)?.isNewUser ?? false };
}

async function loadSdk() {
  try {
    return await Promise.all([import('firebase/app'), import('firebase/auth')]);
  } catch (cause) {
    // Use the same error code as the SDK does for network errors.
    throw Object.assign(new Error('Failed to load the SDK', { cause }), {
      code: 'auth/network-request-failed',
    });
  }
}

/**
 * Returns the functions for accounts. They load the SDK with the first call, so that it isn't part of the initial
 * bundle.
 */
export function createAuthService(platform: PlatformSide): AuthService {
  /** The connection whose stores couldn't be read. It is closed before the next one opens. */
  let unreadable: IdentityConnection | undefined;

  async function open(): Promise<IdentityConnection> {
    const [{ initializeApp, deleteApp }, sdk] = await loadSdk();
    if (unreadable) await deleteApp(unreadable.auth.app);
    unreadable = undefined;
    // The SDK requires a key. The simulator accepts any.
    const apiKey = config.IDENTITY_API_KEY || 'simulator';
    const app = initializeApp({ apiKey, authDomain: config.IDENTITY_AUTH_DOMAIN });
    const unread = new Set<Persistence>();
    const persistence = [platform.choosePersistence(sdk)].flat().map((one) => recordFailures(one, unread));
    const auth = sdk.initializeAuth(app, { persistence });
    if (config.IDENTITY_SIMULATOR_URL) {
      sdk.connectAuthEmulator(auth, config.IDENTITY_SIMULATOR_URL, { disableWarnings: true });
    }
    await auth.authStateReady();
    const isUnread = () => !auth.currentUser && unread.size > 0;
    const connection: IdentityConnection = { sdk, auth, isUnread, ownId: auth.currentUser?.uid };
    // Remember the account that signs in or out on this page. The SDK doesn't call this for changes in other tabs.
    auth.beforeAuthStateChanged((account) => {
      connection.ownId = account?.uid;
    });
    return connection;
  }

  let opening: ReturnType<typeof open> | undefined;

  async function connect(): Promise<IdentityConnection> {
    opening ??= open();
    try {
      return await opening;
    } catch (error) {
      // Connect again at the next call, because the SDK may have failed to load without a network.
      opening = undefined;
      throw error;
    }
  }

  let signIns = 0;

  /** Runs a sign-in. It is counted in `signIns`, so that the connection stays open meanwhile. */
  async function signInOn(
    work: (connection: IdentityConnection) => Promise<SignInResult>,
  ): Promise<SignInResult> {
    signIns += 1;
    try {
      return await work(await connect());
    } finally {
      signIns -= 1;
    }
  }

  /**
   * Returns the connection. Fails while the stored session can't be read, because it may contain an account. The next
   * call then reads the stores again.
   */
  async function connectToStore(): Promise<IdentityConnection> {
    const connection = await connect();
    if (!connection.isUnread()) return connection;
    if (signIns === 0 && connection !== unreadable) {
      unreadable = connection;
      opening = undefined;
    }
    throw new Error('Failed to read the stored session');
  }

  /**
   * Returns the account that signed in here, with the data stored on this phone. `null` if there is none, or if another
   * tab has replaced it.
   */
  async function getAccount(): Promise<ProviderAccount | null> {
    const { auth, ownId } = await connectToStore();
    return auth.currentUser?.uid === ownId ? auth.currentUser : null;
  }

  async function currentUser(): Promise<ProviderAccount | null> {
    const account = await getAccount();
    if (account) await (await connect()).sdk.reload(account);
    return account;
  }

  const signInWithSocial: SocialSignIn = (method, ...rest) => {
    const signIn = config.IDENTITY_SIMULATOR_URL
      ? createTokenSignIn(getTestSignIn)
      : platform.signInWithSocial;
    return signIn(method, ...rest);
  };

  const signInWith = (method: SocialMethod) => () => {
    authLog.info('Sign-in:', { method });
    return signInOn(async (connection) => {
      const { credential, displayName } = await signInWithSocial(method, connection);
      const result = toSignInResult(connection, credential);
      if (result.isNewUser && displayName) await connection.sdk.updateProfile(result.user, { displayName });
      return result;
    });
  };

  const reauthenticateWith = (method: SocialMethod) => async () => {
    authLog.info('Re-authentication:', { method });
    const account = await currentUser();
    if (account) await signInWithSocial(method, await connect(), account);
    return account;
  };

  return {
    async signInWithEmailAndPassword(email, password) {
      validateEmailAndPassword(email, password);
      authLog.info('Sign-in:', { method: 'email' });
      return signInOn(async (connection) => {
        const { sdk, auth } = connection;
        return toSignInResult(connection, await sdk.signInWithEmailAndPassword(auth, email, password));
      });
    },
    async createUserWithEmailAndPassword(email, password) {
      validateEmailAndPassword(email, password);
      authLog.info('Sign-up');
      return signInOn(async (connection) => {
        const { sdk, auth } = connection;
        return toSignInResult(connection, await sdk.createUserWithEmailAndPassword(auth, email, password));
      });
    },
    signInWithGoogle: signInWith('google'),
    signInWithApple: signInWith('apple'),
    isAppleSignInSupported: platform.isAppleSignInSupported,

    async reauthenticateWithEmail(email, password) {
      authLog.info('Re-authentication:', { method: 'email' });
      const { sdk } = await connect();
      const account = await currentUser();
      if (account) {
        // Use the account's own email address. The app's copy may be outdated if a change of the address was
        // interrupted.
        const credential = sdk.EmailAuthProvider.credential(account.email ?? email, password);
        await sdk.reauthenticateWithCredential(account, credential);
      }
      return account;
    },
    reauthenticateWithGoogle: reauthenticateWith('google'),
    reauthenticateWithApple: reauthenticateWith('apple'),

    currentUser,
    getUserToken: (account) => account.getIdToken(true),
    refreshToken: async (mustBeNew = true) => ({ token: await (await getAccount())?.getIdToken(mustBeNew) }),
    isEmailVerified: async () => (await currentUser())?.emailVerified,
    async updateProfile(profile) {
      const account = await getAccount();
      if (account) await (await connect()).sdk.updateProfile(account, profile);
    },
    updateEmail: async (account, email) => (await connect()).sdk.updateEmail(account, email),
    updatePassword: async (account, password) => (await connect()).sdk.updatePassword(account, password),
    async signOut() {
      await platform
        .signOutOfSocialAccount?.()
        .catch((error) => authLog.error('signOutOfSocialAccount:', error));
      if (await getAccount()) await (await connect()).auth.signOut();
    },
    onSignedOut(listener) {
      let stop: (() => void) | undefined;
      let isSubscribed = true;
      const listen = async () => {
        while (isSubscribed) {
          try {
            const connection = await connectToStore();
            const reportSignOut = (account: ProviderAccount | null) => {
              const { ownId } = connection;
              if (account && account.uid === ownId) return;
              connection.ownId = undefined;
              listener({ isElsewhere: ownId !== undefined });
            };
            if (isSubscribed) stop = connection.auth.onAuthStateChanged(reportSignOut);
            return;
          } catch (error) {
            authLog.error('onSignedOut:', error);
            await wait(RETRY_MS);
          }
        }
      };
      listen();
      return () => {
        isSubscribed = false;
        stop?.();
      };
    },

    clearAppBadge: () => notifications.setBadgeCount(0),
  };
}
