import type { Auth, User, UserCredential } from 'firebase/auth';

/** An account as the identity provider keeps it. */
export type ProviderAccount = User;

export interface SignInResult {
  user: ProviderAccount;
  /** The account was made by this sign-in. */
  isNewUser: boolean;
}

export interface SessionEnd {
  /** Another tab has signed the account out. */
  isElsewhere: boolean;
}

/** The identity provider, where the accounts live. Its failures reach the caller unchanged. */
export interface AuthService {
  signInWithEmailAndPassword(email: string, password: string): Promise<SignInResult>;
  /** Also signs the new account in. */
  createUserWithEmailAndPassword(email: string, password: string): Promise<SignInResult>;
  signInWithGoogle(): Promise<SignInResult>;
  signInWithApple(): Promise<SignInResult>;
  /** Whether "Continue with Apple" works here. */
  isAppleSignInSupported: boolean;

  /** These confirm that the person is the account's owner; `null` while there is no account. */
  reauthenticateWithEmail(email: string, password: string): Promise<ProviderAccount | null>;
  reauthenticateWithGoogle(): Promise<ProviderAccount | null>;
  reauthenticateWithApple(): Promise<ProviderAccount | null>;

  /** The account that is signed in on this phone, as the provider knows it now. */
  currentUser(): Promise<ProviderAccount | null>;
  /** Always a new ID token. */
  getUserToken(account: ProviderAccount): Promise<string>;
  /**
   * A new ID token of the account that is signed in on this phone; absent while there is none. A caller that isn't particular
   * about it gets the one that the phone remembers, while that lasts.
   */
  refreshToken(mustBeNew?: boolean): Promise<{ token?: string }>;
  isEmailVerified(): Promise<boolean | undefined>;
  updateProfile(profile: { displayName: string | null }): Promise<void>;
  /** The provider wants a recent sign-in for these two. */
  updateEmail(account: ProviderAccount, email: string): Promise<void>;
  updatePassword(account: ProviderAccount, password: string): Promise<void>;
  signOut(): Promise<void>;
  /**
   * Calls back whenever there is no account, also right after listening began. Answers how to stop. Without a network
   * the kit may not load, and what is stored can't always be read; listening begins once somebody knows.
   */
  onSignedOut(listener: (end: SessionEnd) => void): () => void;

  /** Takes the number off the app's icon. */
  clearAppBadge(): Promise<void>;
}

export type IdentitySdk = typeof import('firebase/auth');

export interface Connection {
  sdk: IdentitySdk;
  auth: Auth;
  /** There is no account, but it wasn't possible to look everywhere. */
  isUnread(): boolean;
  /** Of the account that signed in here, or was signed in at the start. Another tab may have put one in its place. */
  ownId: string | undefined;
}

export type SocialMethod = 'google' | 'apple';

/** What a phone's own dialog for Google or Apple accounts gives. */
export interface SocialSignInResult {
  idToken: string;
  email?: string;
  displayName: string | null;
  /** What Apple's token was asked with. */
  nonce?: string;
}

/**
 * Lets the person choose an account of Google or Apple. It signs in, or, where an `account` is given, confirms that
 * one.
 */
export type SocialSignIn = (
  method: SocialMethod,
  connection: Connection,
  account?: ProviderAccount,
) => Promise<{ credential: UserCredential; displayName: string | null }>;
