import type { Persistence, UserCredential } from 'firebase/auth';
import { config } from '@/base/config';
import { authLog } from '@/base/log';
import { wait } from '@/base/wait';
import { notifications } from '@/platform/notifications';
import { validateEmailAndPassword } from './rules';
import { signInWithToken } from './socialCredential';
import { askTestPerson } from './testPeople';
import type {
  AuthService,
  Connection,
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
  /** What the phone's own kits remember beside the provider. */
  forgetSocialAccount?: () => Promise<void>;
  isAppleSignInSupported: boolean;
}

/** As the SDK has it, which gives its types no members. */
type Store = new () => { _get(key: string): Promise<unknown> };

/**
 * The SDK takes a store that fails for an empty one: a browser's database may be held by the page before, and a phone's secure
 * store is closed until its first unlocking. So each stands in `unread` until it has answered.
 */
function noteFailures(persistence: Persistence, unread: Set<Persistence>): Persistence {
  return class extends (persistence as unknown as Store) {
    override async _get(key: string) {
      unread.add(persistence);
      const value = await super._get(key);
      unread.delete(persistence);
      return value;
    }
  } as unknown as Persistence;
}

function toSignInResult({ sdk }: Connection, credential: UserCredential): SignInResult {
  return { user: credential.user, isNewUser: sdk.getAdditionalUserInfo(credential)?.isNewUser ?? false };
}

async function loadSdk() {
  try {
    return await Promise.all([import('firebase/app'), import('firebase/auth')]);
  } catch (cause) {
    // As the SDK itself says that there is no network.
    throw Object.assign(new Error('The SDK did not load', { cause }), {
      code: 'auth/network-request-failed',
    });
  }
}

/** The SDK loads with the first call, so that it is no part of the first download. */
export function createAuthService(platform: PlatformSide): AuthService {
  /** The one whose stores didn't answer, which makes way for the next. */
  let unreadable: Connection | undefined;

  async function open(): Promise<Connection> {
    const [{ initializeApp, deleteApp }, sdk] = await loadSdk();
    if (unreadable) await deleteApp(unreadable.auth.app);
    unreadable = undefined;
    // The simulator takes any key, but the SDK insists on one.
    const apiKey = config.IDENTITY_API_KEY || 'simulator';
    const app = initializeApp({ apiKey, authDomain: config.IDENTITY_AUTH_DOMAIN });
    const unread = new Set<Persistence>();
    const persistence = [platform.choosePersistence(sdk)].flat().map((one) => noteFailures(one, unread));
    const auth = sdk.initializeAuth(app, { persistence });
    if (config.IDENTITY_SIMULATOR_URL) {
      sdk.connectAuthEmulator(auth, config.IDENTITY_SIMULATOR_URL, { disableWarnings: true });
    }
    await auth.authStateReady();
    const isUnread = () => !auth.currentUser && unread.size > 0;
    const connection: Connection = { sdk, auth, isUnread, ownId: auth.currentUser?.uid };
    // It hears nothing of what other tabs do.
    auth.beforeAuthStateChanged((account) => {
      connection.ownId = account?.uid;
    });
    return connection;
  }

  let opening: ReturnType<typeof open> | undefined;

  async function connect(): Promise<Connection> {
    opening ??= open();
    try {
      return await opening;
    } catch (error) {
      // Without a network the SDK may not load; the next call tries again.
      opening = undefined;
      throw error;
    }
  }

  let signIns = 0;

  /** Nobody closes the connection meanwhile. */
  async function signInOn(work: (connection: Connection) => Promise<SignInResult>): Promise<SignInResult> {
    signIns += 1;
    try {
      return await work(await connect());
    } finally {
      signIns -= 1;
    }
  }

  /** Fails while nobody can say whether there is an account. The next call asks the stores again. */
  async function connectToStore(): Promise<Connection> {
    const connection = await connect();
    if (!connection.isUnread()) return connection;
    if (signIns === 0 && connection !== unreadable) {
      unreadable = connection;
      opening = undefined;
    }
    throw new Error('The stored session can not be read');
  }

  /** The account as the phone remembers it. */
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
    const signIn = config.IDENTITY_SIMULATOR_URL ? signInWithToken(askTestPerson) : platform.signInWithSocial;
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
        // The app may know an older address: a change of it can break off half-way.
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
      await platform.forgetSocialAccount?.().catch((error) => authLog.error('forgetSocialAccount:', error));
      if (await getAccount()) await (await connect()).auth.signOut();
    },
    onSignedOut(listener) {
      let stop: (() => void) | undefined;
      let isWanted = true;
      const listen = async () => {
        while (isWanted) {
          try {
            const connection = await connectToStore();
            const tell = (account: ProviderAccount | null) => {
              const { ownId } = connection;
              if (account && account.uid === ownId) return;
              connection.ownId = undefined;
              listener({ isElsewhere: ownId !== undefined });
            };
            if (isWanted) stop = connection.auth.onAuthStateChanged(tell);
            return;
          } catch (error) {
            authLog.error('onSignedOut:', error);
            await wait(RETRY_MS);
          }
        }
      };
      listen();
      return () => {
        isWanted = false;
        stop?.();
      };
    },

    clearAppBadge: () => notifications.setBadgeCount(0),
  };
}
