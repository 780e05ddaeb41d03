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
  async function open(): Promise<Connection> {
    const [{ initializeApp }, sdk] = await loadSdk();
    // The simulator takes any key, but the SDK insists on one.
    const apiKey = config.IDENTITY_API_KEY || 'simulator';
    const app = initializeApp({ apiKey, authDomain: config.IDENTITY_AUTH_DOMAIN });
    const auth = sdk.initializeAuth(app, { persistence: platform.choosePersistence(sdk) });
    if (config.IDENTITY_SIMULATOR_URL) {
      sdk.connectAuthEmulator(auth, config.IDENTITY_SIMULATOR_URL, { disableWarnings: true });
    }
    return { sdk, auth };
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

  /** The account as the phone remembers it. */
  async function getAccount(): Promise<ProviderAccount | null> {
    const { auth } = await connect();
    await auth.authStateReady();
    return auth.currentUser;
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

  const signInWith = (method: SocialMethod) => async () => {
    authLog.info('Sign-in:', { method });
    const connection = await connect();
    const { credential, displayName } = await signInWithSocial(method, connection);
    const result = toSignInResult(connection, credential);
    if (result.isNewUser && displayName) await connection.sdk.updateProfile(result.user, { displayName });
    return result;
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
      const connection = await connect();
      const credential = await connection.sdk.signInWithEmailAndPassword(connection.auth, email, password);
      return toSignInResult(connection, credential);
    },
    async createUserWithEmailAndPassword(email, password) {
      validateEmailAndPassword(email, password);
      authLog.info('Sign-up');
      const connection = await connect();
      const { sdk, auth } = connection;
      return toSignInResult(connection, await sdk.createUserWithEmailAndPassword(auth, email, password));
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
            const { auth } = await connect();
            if (isWanted) stop = auth.onAuthStateChanged((account) => account ?? listener());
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
