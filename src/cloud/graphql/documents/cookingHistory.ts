/*
 * Defines the fragments and queries that read past cooks, the users who joined them, and their
 * links to appliance sessions. The fragments build on each other: a joined user is part of a cook,
 * and a cook is part of a participation, so each is defined before the first one that spreads it.
 * Loading the module sends no request; it registers the documents, which `graphql` then finds by
 * their printed text.
 */
import type { TypedDocumentNode } from '@apollo/client';
import type {
  CookingHistory,
  CookingHistoryParticipation,
  CookingHistoryUser,
  Page,
  QuickPickCookingHistory,
  SessionCookingHistory,
} from './cookingHistoryTypes';
import { fragment, query } from './define';

/**
 * The keys are the names used in spreads and may differ from the type, as with
 * `CookingHistoryUsers` for a single `CookingHistoryUser`.
 */
declare module './selections' {
  interface Fragments {
    CookingHistoryUsers: CookingHistoryUser;
    CookingHistory: CookingHistory;
    CookingHistoryUsersConnection: CookingHistoryParticipation;
    SessionCookingHistory: SessionCookingHistory;
    QuickPicksCookingHistory: QuickPickCookingHistory;
  }
}

/**
 * Shared by three fragments, so a field added here is requested in all of them.
 * `SessionCookingHistory` writes its own selection because it also needs `user_id`.
 */
const profile = { profile: ['username', 'display_picture'] };
const user = { user: ['display_name', 'first_name', 'last_name', 'picture'] };

/**
 * Must not spread `CookingHistory`, which spreads this fragment and is defined later: `register`
 * would throw.
 */
export const CookingHistoryUsersFragmentDoc = fragment('CookingHistoryUsers', 'CookingHistoryUser', [
  'cooking_history_user_id',
  profile,
  'status',
  user,
  'user_id',
]);

export const CookingHistoryFragmentDoc = fragment('CookingHistory', 'CookingHistory', [
  'cooking_history_id',
  { cooking_history_users: ['...CookingHistoryUsers'] },
  profile,
  user,
  'user_id',
  'model_number',
  'type',
  'data',
  'created_at',
  'created_by',
  'updated_at',
  'updated_by',
]);

/**
 * Describes one participation, not a page of them; `GetCookingHistoryUsers` selects the paging
 * fields around it. The cook inside brings its own list of joined users.
 */
export const CookingHistoryUsersConnectionFragmentDoc = fragment(
  'CookingHistoryUsersConnection',
  'CookingHistoryUser',
  [
    'cooking_history_user_id',
    { cooking_history: ['...CookingHistory'] },
    profile,
    'status',
    user,
    'user_id',
    'created_at',
  ],
);

export const SessionCookingHistoryFragmentDoc = fragment('SessionCookingHistory', 'SessionCookingHistory', [
  'session_cooking_history_id',
  'cooking_history_id',
  { cooking_history: [{ cooking_history_users: ['...CookingHistoryUsers'] }, 'type'] },
  { user: ['last_name', 'first_name', 'picture', 'user_id', 'email', 'display_name'] },
  { profile: ['username', 'display_picture', 'user_id'] },
  'user_id',
  'created_by',
  'created_at',
]);

/**
 * The same GraphQL type as `CookingHistory`, but without the owner and the joined users, which
 * keeps the answer small.
 */
export const QuickPicksCookingHistoryFragmentDoc = fragment('QuickPicksCookingHistory', 'CookingHistory', [
  'cooking_history_id',
  'model_number',
  'type',
  'data',
  'created_at',
  'created_by',
  'updated_at',
  'updated_by',
]);

/**
 * Has no `after` variable, so it reads only the first page. The paging fields are still selected,
 * as `Page` requires them. A type such as `[Int]` becomes a list node around the named type `Int`.
 */
export const GetQuickPicksCookingHistoryDocument: TypedDocumentNode<
  { cookingHistory: Page<{ cooking_history: QuickPickCookingHistory[] }> | null },
  { limit?: number; model_number?: string[]; type?: number[] }
> = query('GetQuickPicksCookingHistory', {
  variables: { limit: 'Int', model_number: '[String]', type: '[Int]' },
  field: 'cookingHistory',
  select: ['after', 'has_more', { cooking_history: ['...QuickPicksCookingHistory'] }],
});

/**
 * Uses the same root field as the quick picks, but with a cursor and full entries. All three
 * variables are optional, and the ids are a list.
 */
export const GetCookingHistoryDocument: TypedDocumentNode<
  { cookingHistory: Page<{ cooking_history: CookingHistory[] }> | null },
  { cooking_history_id?: string[]; after?: string | null; limit?: number }
> = query('GetCookingHistory', {
  variables: { cooking_history_id: '[ID]', after: 'String', limit: 'Int' },
  field: 'cookingHistory',
  select: ['after', 'has_more', { cooking_history: ['...CookingHistory'] }],
});

/**
 * The only query here that also asks for `total`, the count beside the page.
 */
export const GetCookingHistoryUsersDocument: TypedDocumentNode<
  {
    cookingHistoryUsers: Page<{
      total: number;
      cooking_history_users: CookingHistoryParticipation[];
    }> | null;
  },
  { cooking_history_id?: string[]; after?: string | null; limit?: number }
> = query('GetCookingHistoryUsers', {
  variables: { cooking_history_id: '[ID]', after: 'String', limit: 'Int' },
  field: 'cookingHistoryUsers',
  select: ['after', 'has_more', 'total', { cooking_history_users: ['...CookingHistoryUsersConnection'] }],
});

/**
 * Returns a plain list without a cursor. Unlike in the two queries above, `cooking_history_id` is
 * a single id.
 */
export const GetSessionsCookingHistoryDocument: TypedDocumentNode<
  { sessionsCookingHistory: SessionCookingHistory[] | null },
  { cooking_history_id?: string; session_id?: string }
> = query('GetSessionsCookingHistory', {
  variables: { cooking_history_id: 'ID', session_id: 'ID' },
  field: 'sessionsCookingHistory',
  select: ['...SessionCookingHistory'],
});
