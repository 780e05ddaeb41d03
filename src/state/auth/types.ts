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

/** Whether the user wants each kind of notification, by category key. */
export type NotificationPreferences = Record<string, boolean>;

export interface ShoppingSettings {
  /** Id of the grocery shop that ingredients are sent to. */
  preferred_platform_id?: string;
}

/** A grocery shop that was chosen on this phone but isn't stored by the service yet. */
export interface PendingShop {
  platform_id: string;
  /** Id of the shop that the service still has stored. Undefined until the service has returned its settings. */
  instead?: string;
}

export interface UserSettings {
  notifications?: NotificationPreferences;
  shopping?: ShoppingSettings;
  [setting: string]: unknown;
}

/** The auth service's user record. Fields that aren't listed here are kept, too. */
export interface AuthServiceUser {
  user_id?: string;
  email?: string;
  email_verified?: boolean;
  display_name?: string;
  first_name?: string;
  last_name?: string;
  created_at?: string;
  /** Only the first entry is used. */
  settings?: UserSettings[];
  [member: string]: unknown;
}

/**
 * The signed-in user, or an empty record. Several workers update this record, so each must write only the fields that
 * it changed.
 */
export interface AuthUser extends AuthServiceUser {
  /**
   * The identity provider's ID token. Like `cognito_token`, it is never stored, so it is missing after a restart until
   * a new one is fetched. Use `getAuthToken()`.
   */
  token?: string;
  /** When `token` expires, in ms. */
  expires_at?: number | null;
  owedShop?: PendingShop;
  /** Set while the user is signing out. If the app closes before the end, the next start continues the sign-out. */
  leaving?: { mustEndRecipes?: boolean };
  /** Whether this sign-in created the account. */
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
  signInState?: PromiseState<AuthServiceUser>;
  createUserWithEmailAndPasswordState?: PromiseState<AuthServiceUser>;
  sendPasswordResetEmailState?: PromiseState;
  sendEmailVerificationState?: PromiseState;
  /** `data` is `true` if the email address is verified, otherwise an empty record. */
  checkIfEmailVerifiedState?: PromiseState<true | Record<string, never>>;
  reauthenticateState?: PromiseState;
  signOutState?: PromiseState;
  deleteUserState?: PromiseState;
  updateUserState?: PromiseState;
  updatePasswordState?: PromiseState;
  getUserSettingsState?: PromiseState;
  updateUserSettingsState?: PromiseState;
}
