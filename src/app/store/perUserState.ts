import { isAnyOf, type Reducer, type UnknownAction } from '@reduxjs/toolkit';
import { isRecord } from '@/base/isRecord';
import type { SliceTable } from '@/state/access/sliceTable';
import { authActionCreators as auth } from '@/state/auth/actions';
import { signedOutActions } from '@/state/auth/signedOutActions';
import type { SignedOutUsersSliceState } from '@/state/waiting/reducer';

type Fields = Record<string, unknown>;
type Slices = Record<string, Fields>;
type KeptFields = SignedOutUsersSliceState['byPerson'][string];

const getInitial = (table: SliceTable, key: string): Fields =>
  table[key]?.reducer(undefined, { type: 'people/INITIAL' }) ?? {};

const readUserId = ({ Auth }: Slices) => (Auth?.user as { user_id?: string } | undefined)?.user_id;
const readWaiting = ({ Waiting }: Slices) =>
  (Waiting as SignedOutUsersSliceState | undefined)?.byPerson ?? {};

/** Resets all fields that belong to the user. */
function forget(state: Slices, table: SliceTable): Slices {
  const next = { ...state };
  for (const [key, { owner }] of Object.entries(table)) {
    const initial = getInitial(table, key);
    const belongsToPhone = ([field]: [string, unknown]) => owner !== 'user' && owner[field] === 'phone';
    const phoneFields = Object.entries(state[key] ?? {}).filter(belongsToPhone);
    next[key] = { ...initial, ...Object.fromEntries(phoneFields) };
  }
  return next;
}

function pickKeptFields(state: Slices, table: SliceTable): KeptFields {
  const kept: KeptFields = {};
  for (const [key, { restoredAtSignIn = {} }] of Object.entries(table)) {
    for (const [field, pick] of Object.entries(restoredAtSignIn)) {
      const entries = (state[key]?.[field] ?? {}) as Fields;
      const picked = pick === 'whole' ? entries : pick(entries);
      if (Object.keys(picked).length > 0) kept[key] = { ...kept[key], [field]: picked };
    }
  }
  return kept;
}

/** Merges fields that were kept since the last sign-out into the current ones. Current values take precedence. */
function merge(kept: Fields, current: Fields): Fields {
  const merged = { ...kept, ...current };
  for (const [id, old] of Object.entries(kept)) {
    const entry = current[id];
    if (isRecord(old) && isRecord(entry)) merged[id] = { ...old, ...entry };
  }
  return merged;
}

function restoreKeptFields(state: Slices, userId: string): Slices {
  const { [userId]: kept, ...byPerson } = readWaiting(state);
  if (!kept) return state;
  const next: Slices = { ...state, Waiting: { byPerson } };
  for (const [key, fields] of Object.entries(kept)) {
    const slice = { ...state[key] };
    for (const [field, entries] of Object.entries(fields)) {
      slice[field] = merge(entries, (slice[field] ?? {}) as Fields);
    }
    next[key] = slice;
  }
  return next;
}

/**
 * Whether the action signs out a user. `clearUser` is part of every sign-in, so it only counts if a user is still
 * signed in.
 */
const isSignOut = (state: Slices, action: UnknownAction): boolean =>
  isAnyOf(...signedOutActions)(action) && (readUserId(state) !== undefined || !auth.clearUser.match(action));

function leave(state: Slices, action: UnknownAction, table: SliceTable): Slices {
  const userId = readUserId(state);
  const next = forget(state, table);
  if (!userId || !next.Waiting) return next;
  const { [userId]: _, ...others } = readWaiting(state);
  const kept = auth.deleteUserSuccess.match(action) ? {} : pickKeptFields(state, table);
  const byPerson = Object.keys(kept).length > 0 ? { ...others, [userId]: kept } : others;
  return { ...next, Waiting: { byPerson } };
}

/**
 * Removes a user's data from the state at the sign-out, and restores part of it at the next sign-in. The `owner` column
 * of the table says what belongs to the user, and `restoredAtSignIn` what is kept.
 */
export function withPerUserState<State extends object>(
  reducer: Reducer<State>,
  table: SliceTable,
): Reducer<State> {
  return (state, action) => {
    if (!state) return reducer(state, action);
    const before = state as unknown as Slices;
    if (isSignOut(before, action)) {
      return reducer(leave(before, action, table) as unknown as State, action);
    }
    const next = reducer(state, action);
    if (!auth.setUser.match(action)) return next;
    const userId = readUserId(next as unknown as Slices);
    if (!userId || userId === readUserId(before)) return next;
    return restoreKeptFields(next as unknown as Slices, userId) as unknown as State;
  };
}
