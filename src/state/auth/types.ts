import type { PromiseState } from '@/state/access/promiseState';

export type AuthMethod = 'email' | 'google' | 'apple';
/** The sign-in providers of an account, as the identity provider calls them. */
export type AuthProvider = 'password' | 'google.com' | 'apple.com';

export interface EmailCredentials {
  email: string;
  password: string;
}

export type SignInRequest =
  | { method: 'email'; credentials: EmailCredentials }
  | { method: 'google' | 'apple'; credentials?: undefined };

/** Which kinds of notification the person wants, by category key. */
export type NotificationPreferences = Record<string, boolean>;

export interface ShoppingSettings {
  /** The grocery shop that ingredients are sent to. */
  preferred_platform_id?: string;
}

/** A grocery shop that was chosen on this phone and that the service doesn't remember yet. */
export interface OwedShop {
  platform_id: string;
  /** What the service remembers instead, once it has said so. */
  instead?: string;
}

export interface UserSettings {
  notifications?: NotificationPreferences;
  shopping?: ShoppingSettings;
  [setting: string]: unknown;
}

/** The user record of the auth service; whatever else it holds is kept as well. */
export interface ServiceUser {
  user_id?: string;
  email?: string;
  email_verified?: boolean;
  display_name?: string;
  first_name?: string;
  last_name?: string;
  created_at?: string;
  /** Only the first entry counts. */
  settings?: UserSettings[];
  [member: string]: unknown;
}

/**
 * The person who is signed in; an empty record while nobody is. Several workers keep their own members of it, so each writes
 * only what it changed.
 */
export interface AuthUser extends ServiceUser {
  /**
   * The identity provider's ID token. Like the cloud identity's, it is never written to storage, so it is absent after a
   * restart until one is fetched: ask `getAuthToken()`.
   */
  token?: string;
  /** In ms. */
  expires_at?: number | null;
  owedShop?: OwedShop;
  /** The person is signing out, which takes a while. The next start goes on with it when the app is closed before. */
  leaving?: { mustEndRecipes?: boolean };
  /** The account was made by this sign-in. */
  isNewUser?: boolean;
  authProviders?: AuthProvider[];
  authMethod?: AuthMethod;
  provider_id?: string;
  last_signin_time?: string;
  cognito_id?: string;
  cognito_token?: string;
  cognito_expires_at?: number | null;
}

export interface AuthSliceState {
  user: AuthUser;
  /** When a verification mail was last sent, in ms. */
  lastEmailVerifiedTime?: number;
  signInState?: PromiseState<ServiceUser>;
  createUserWithEmailAndPasswordState?: PromiseState<ServiceUser>;
  sendPasswordResetEmailState?: PromiseState;
  sendEmailVerificationState?: PromiseState;
  /** `true` when the address is verified; an empty record when it is not yet. */
  checkIfEmailVerifiedState?: PromiseState<true | Record<string, never>>;
  reauthenticateState?: PromiseState;
  signOutState?: PromiseState;
  deleteUserState?: PromiseState;
  updateUserState?: PromiseState;
  updatePasswordState?: PromiseState;
  getUserSettingsState?: PromiseState;
  updateUserSettingsState?: PromiseState;
}
