import type { RootState } from '@/state/slices';
import type { AuthUser, NotificationPreferences, ShoppingSettings } from './types';

type AuthState = Pick<RootState, 'Auth'>;

const NO_NOTIFICATIONS: NotificationPreferences = {};
const NO_SHOPPING: ShoppingSettings = {};

export const userSelector = (state: AuthState): AuthUser => state.Auth.user;

const field =
  <Name extends keyof AuthUser>(name: Name) =>
  (state: AuthState) =>
    userSelector(state)[name];
export const userIdSelector = field('user_id');
export const userCreatedAtSelector = field('created_at');
export const userEmailSelector = field('email');
export const firstNameSelector = field('first_name');
export const tokenSelector = field('token');
export const cognitoIdSelector = field('cognito_id');
export const cognitoExpiresAtSelector = field('cognito_expires_at');

const settingsSelector = (state: AuthState) => userSelector(state).settings?.[0];

export const userNotificationSettingsSelector = (state: AuthState) =>
  settingsSelector(state)?.notifications ?? NO_NOTIFICATIONS;
export const userShoppingSettingsSelector = (state: AuthState) =>
  settingsSelector(state)?.shopping ?? NO_SHOPPING;
export const pendingShopIdSelector = (state: AuthState) => userSelector(state).owedShop?.platform_id;
/** Id of the shop that the user chose, even if the service hasn't stored it yet. */
export const userShoppingPreferredPlatformIdSelector = (state: AuthState) =>
  pendingShopIdSelector(state) ?? userShoppingSettingsSelector(state).preferred_platform_id;
/**
 * Whether the user still has to choose a shop. False until the settings are loaded, so that users who have chosen one
 * aren't asked again.
 */
export const isShopMissingSelector = (state: AuthState): boolean =>
  userSelector(state).settings !== undefined && !userShoppingPreferredPlatformIdSelector(state);
