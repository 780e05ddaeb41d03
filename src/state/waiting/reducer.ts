/** Records to restore, keyed by slice, field and id. */
type RestorableState = Record<string, Record<string, Record<string, unknown>>>;

/**
 * What this phone keeps for signed-out users until they sign in again, keyed by user id. Only `withPerUserState`
 * changes this state, when a user signs in or out.
 */
export interface SignedOutUsersSliceState {
  byPerson: Record<string, RestorableState>;
}

const initialState: SignedOutUsersSliceState = { byPerson: {} };

export const signedOutUsersReducer = (
  state: SignedOutUsersSliceState = initialState,
): SignedOutUsersSliceState => state;
