/*
 * Describes the requests to the users service as data: method, path, and which parameters go into
 * the query or the body. Nothing is sent from here. A caller spreads `USERS_SERVICE` into
 * `fetchApi` and names an entry of `UserApi`, whose type parameters then give the parameters and
 * the answer. The interfaces are the bodies and answers that no state module defines.
 */
import type { AuthServiceUser, UserSettings } from '@/state/auth/types';
import type { FavoriteCalculation, FavoriteCalculationBody } from '@/state/favorite/types';
import type { CookAgainEntry } from '@/state/history/types';
import type { NotificationItem } from '@/state/notification/types';
import type { RecentlyMadeEntry } from '@/state/recipesHome/types';
import { operation } from './operation';

/** A page of a list. `after` is the cursor of the next page. It is missing on the last page. */
export interface CursorPage<Item> {
  data: Item[];
  /**
   * Each level can be missing, so read it as `paging?.cursors?.after`. Pass the value as `after`
   * to the same operation to get the next page, and stop when it is undefined.
   */
  paging?: { cursors?: { after?: string } };
}

/** Data of this installation, which the service needs to send messages to it. */
export interface UserClientBody {
  /**
   * Required, like `is_tablet`, `region` and `language_code`. The other fields may be left out,
   * for example the tokens when there are none yet. The same body serves for creating a client and
   * for updating one.
   */
  device_id: string;
  device_name?: string;
  brand?: string;
  manufacturer?: string;
  model_number?: string;
  system_name?: string;
  system_version?: string;
  app_version?: string;
  is_tablet: boolean;
  notification_token?: string;
  push_to_start_token?: string;
  region: string;
  language_code: string;
}

/**
 * The service's answer about an installation. Nothing in it is guaranteed, so check `client_id`
 * before using it for `updateUserClient`, which needs it in its path.
 */
export interface UserClient {
  client_id?: string;
  notification_token?: string;
  push_to_start_token?: string;
  app_version?: string;
  region?: string;
  language_code?: string;
}

/** Each request has one group of fields: the names, the address, or its verification. */
export interface UpdateUserBody {
  /**
   * All fields are optional, so the compiler accepts a body that mixes the groups. Callers have to
   * keep them apart.
   */
  first_name?: string;
  last_name?: string;
  email?: string;
  email_verified?: boolean;
}

export interface CookingHistoryBody {
  /** Category of the cook. */
  type: number;
  model_number: string;
  /** Choices that led to the cook in the preset tree, separated by ",". */
  cooking_key?: string;
  /**
   * The compiler doesn't check what is in here, so a change to its content has to be matched by
   * hand wherever entries are read.
   */
  data: Record<string, unknown>;
}

/** Links an appliance's cook to its entry in the cooking history. */
export interface SessionHistoryLink {
  /**
   * The only field that is sure to be there. The session's id isn't part of this type, so a caller
   * that searches by `cooking_history_id` can't read from it which session was found.
   */
  cooking_history_id: string;
  created_at?: string;
  updated_at?: string;
}

/**
 * Parameters are given by position. The labels in the tuples vanish when TypeScript is compiled,
 * so at runtime only the strings in `path`, `query` and `body` name them: keep both in the same
 * order. To leave out an earlier optional parameter, pass undefined, as in `[undefined, after]`
 * for `getNotification`. `isNonIdempotent` marks the POST requests, where sending the same one
 * twice could create a second entry. A new operation that creates something needs it, too.
 */
export const UserApi = {
  createUserClient: operation<[userClientBody: UserClientBody], UserClient>({
    method: 'POST',
    path: '/clients',
    auth: 'bearer',
    body: 'userClientBody',
    isNonIdempotent: true,
  }),
  deleteCalculatorFavorites: operation<[calculationId: string]>({
    method: 'DELETE',
    path: '/favorite-calculations/{calculation_id}',
    auth: 'bearer',
  }),
  deleteCookingHistory: operation<[cookingHistoryId: string]>({
    method: 'DELETE',
    path: '/cooking-history/{cooking_history_id}',
    auth: 'bearer',
  }),
  deleteNotification: operation<[notificationId: string]>({
    method: 'DELETE',
    path: '/notifications/{notification_id}',
    auth: 'bearer',
  }),
  deleteUser: operation<[userId: string]>({ method: 'DELETE', path: '/users/{user_id}', auth: 'bearer' }),
  getCalculatorFavorites: operation<[], FavoriteCalculation[]>({
    method: 'GET',
    path: '/favorite-calculations',
    auth: 'bearer',
  }),
  getClients: operation<[deviceId?: string], { data?: UserClient[] }>({
    method: 'GET',
    path: '/clients',
    auth: 'bearer',
    query: ['device_id'],
  }),
  getCookAgain: operation<[modelNumber?: string], CookAgainEntry[]>({
    method: 'GET',
    path: '/cook-again',
    auth: 'bearer',
    query: ['model_number'],
  }),
  getNotification: operation<[limit?: number, after?: string], CursorPage<NotificationItem>>({
    method: 'GET',
    path: '/notifications',
    auth: 'bearer',
    query: ['limit', 'after'],
  }),
  getRecentlyMade: operation<
    [limit?: number, after?: string, deviceCategoryId?: string],
    CursorPage<RecentlyMadeEntry>
  >({
    method: 'GET',
    path: '/recently-made/',
    auth: 'bearer',
    query: ['limit', 'after', 'device_category_id'],
  }),
  getSessionsCookingHistoryJoin: operation<
    [sessionId?: string, cookingHistoryId?: string],
    SessionHistoryLink[]
  >({
    method: 'GET',
    path: '/sessions-cooking-history/',
    auth: 'bearer',
    query: ['session_id', 'cooking_history_id'],
  }),
  getUserSettings: operation<[], UserSettings[]>({ method: 'GET', path: '/settings', auth: 'bearer' }),
  patchCalculatorFavorites: operation<
    [calculationId: string, favoriteCalculationBody: FavoriteCalculationBody],
    FavoriteCalculation
  >({
    method: 'PATCH',
    path: '/favorite-calculations/{calculation_id}',
    auth: 'bearer',
    body: 'favoriteCalculationBody',
  }),
  postCalculatorFavorites: operation<[favoriteCalculationBody: FavoriteCalculationBody], FavoriteCalculation>(
    {
      method: 'POST',
      path: '/favorite-calculations',
      auth: 'bearer',
      body: 'favoriteCalculationBody',
      isNonIdempotent: true,
    },
  ),
  postCookingHistory: operation<[cookingHistoryBody: CookingHistoryBody]>({
    method: 'POST',
    path: '/cooking-history',
    auth: 'bearer',
    body: 'cookingHistoryBody',
    isNonIdempotent: true,
  }),
  updateLiveActivity: operation<[liveActivityId: string, liveActivityBody: { activity_state: string }]>({
    method: 'PATCH',
    path: '/live-activities/{live_activity_id}',
    auth: 'bearer',
    body: 'liveActivityBody',
  }),
  /** Marks all notifications as seen. */
  updateNotification: operation({ method: 'PATCH', path: '/notifications', auth: 'bearer' }),
  updateUser: operation<[userId: string, updateUserBody: UpdateUserBody], AuthServiceUser>({
    method: 'PATCH',
    path: '/users/{user_id}',
    auth: 'bearer',
    body: 'updateUserBody',
  }),
  updateUserClient: operation<[clientId: string, userClientBody: UserClientBody], UserClient>({
    method: 'PATCH',
    path: '/clients/{client_id}',
    auth: 'bearer',
    body: 'userClientBody',
  }),
  updateUserSettings: operation<
    [userId: string, settingsBody: Required<Pick<UserSettings, 'notifications' | 'shopping'>>],
    UserSettings
  >({
    method: 'PUT',
    path: '/settings/{user_id}',
    auth: 'bearer',
    body: 'settingsBody',
  }),
};

/** Service data for calls of `UserApi`: `fetchApi({ ...USERS_SERVICE, functionName, … })`. */
export const USERS_SERVICE = { service: UserApi, prismaService: 'users' } as const;
