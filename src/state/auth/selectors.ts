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
export const owedShopIdSelector = (state: AuthState) => userSelector(state).owedShop?.platform_id;
/** The shop that the person wants, whether or not the service remembers it already. */
export const userShoppingPreferredPlatformIdSelector = (state: AuthState) =>
  owedShopIdSelector(state) ?? userShoppingSettingsSelector(state).preferred_platform_id;
/** Whether the person has chosen no shop so far. Nobody is asked for one again because the settings aren't there yet. */
export const isShopMissingSelector = (state: AuthState): boolean =>
  userSelector(state).settings !== undefined && !userShoppingPreferredPlatformIdSelector(state);
