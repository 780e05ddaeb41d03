import type { Auth, User, UserCredential } from 'firebase/auth';

export type ProviderAccount = User;

export interface SignInResult {
  user: ProviderAccount;
  /** Whether this sign-in has created the account. */
  isNewUser: boolean;
}

export interface SignOutEvent {
  /** Whether another tab has signed out the account. */
  isElsewhere: boolean;
}

/** The identity provider, which manages the accounts. Its errors are passed on unchanged. */
export interface AuthService {
  signInWithEmailAndPassword(email: string, password: string): Promise<SignInResult>;
  /** Also signs in to the new account. */
  createUserWithEmailAndPassword(email: string, password: string): Promise<SignInResult>;
  signInWithGoogle(): Promise<SignInResult>;
  signInWithApple(): Promise<SignInResult>;
  isAppleSignInSupported: boolean;

  /**
   * The three `reauthenticateWith…` functions confirm that the user owns the account. They return `null` if nobody is
   * signed in.
   */
  reauthenticateWithEmail(email: string, password: string): Promise<ProviderAccount | null>;
  reauthenticateWithGoogle(): Promise<ProviderAccount | null>;
  reauthenticateWithApple(): Promise<ProviderAccount | null>;

  /** Returns the account that is signed in on this phone, with the latest data from the provider. */
  currentUser(): Promise<ProviderAccount | null>;
  /** Always requests a new ID token. */
  getUserToken(account: ProviderAccount): Promise<string>;
  /**
   * Returns an ID token of the account that is signed in on this phone, or none if nobody is signed in. If `mustBeNew`
   * is false, the stored token is used while it is valid.
   */
  refreshToken(mustBeNew?: boolean): Promise<{ token?: string }>;
  isEmailVerified(): Promise<boolean | undefined>;
  updateProfile(profile: { displayName: string | null }): Promise<void>;
  /** The provider only accepts `updateEmail` and `updatePassword` soon after a sign-in. */
  updateEmail(account: ProviderAccount, email: string): Promise<void>;
  updatePassword(account: ProviderAccount, password: string): Promise<void>;
  signOut(): Promise<void>;
  /**
   * Calls the listener whenever nobody is signed in, also right after listening has started. Listening starts once the
   * SDK has loaded and the stored session can be read. Returns a function that stops listening.
   */
  onSignedOut(listener: (end: SignOutEvent) => void): () => void;

  clearAppBadge(): Promise<void>;
}

export type IdentitySdk = typeof import('firebase/auth');

export interface IdentityConnection {
  sdk: IdentitySdk;
  auth: Auth;
  /** Whether no account was found, although it may be in a store that couldn't be read. */
  isUnread(): boolean;
  /**
   * Id of the account that signed in here, or that was already signed in when the app started. Another tab may have
   * replaced this account since.
   */
  ownId: string | undefined;
}

export type SocialMethod = 'google' | 'apple';

/** Result of a phone's own dialog for Google or Apple accounts. */
export interface SocialSignInResult {
  idToken: string;
  email?: string;
  displayName: string | null;
  /** The nonce with which Apple's token was requested. */
  nonce?: string;
}

/**
 * Lets the user choose an account of Google or Apple, and signs in with it. If `account` is set, the choice confirms
 * that account instead.
 */
export type SocialSignIn = (
  method: SocialMethod,
  connection: IdentityConnection,
  account?: ProviderAccount,
) => Promise<{ credential: UserCredential; displayName: string | null }>;
