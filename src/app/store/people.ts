/*
 * Wraps a reducer so that a person's fields are reset when they leave and partly given back when
 * the same id signs in again. A departure is handled before the inner reducer runs, while the old
 * state still tells who is leaving; a return is handled after it, when the new id is known. In
 * between, the picked fields lie in `Waiting.byPerson` under that id. The table controls both
 * ways: `owner` says what stays with the phone, `waits` what is put aside.
 */
import { isAnyOf, type Reducer, type UnknownAction } from '@reduxjs/toolkit';
import { isRecord } from '@/base/isRecord';
import type { SliceTable } from '@/state/access/sliceTable';
import { authActionCreators as auth } from '@/state/auth/actions';
import { departures } from '@/state/auth/departures';
import type { WaitingSliceState } from '@/state/waiting/reducer';

type Fields = Record<string, unknown>;
type Slices = Record<string, Fields>;
type Kept = WaitingSliceState['byPerson'][string];

/**
 * A reducer that gets undefined as its state and an action it doesn't know returns its initial
 * state.
 */
const getInitial = (table: SliceTable, key: string): Fields =>
  table[key]?.reducer(undefined, { type: 'people/INITIAL' }) ?? {};

const readUserId = ({ Auth }: Slices) => (Auth?.user as { user_id?: string } | undefined)?.user_id;
const readWaiting = ({ Waiting }: Slices) => (Waiting as WaitingSliceState | undefined)?.byPerson ?? {};

/** The person's fields are as if the app were new. */
function forget(state: Slices, table: SliceTable): Slices {
  const next = { ...state };
  for (const [key, { owner }] of Object.entries(table)) {
    const initial = getInitial(table, key);
    // A field that `owner` doesn't list is not `'phone'` either, so it is reset with the person's.
    const isThePhones = ([field]: [string, unknown]) => owner !== 'person' && owner[field] === 'phone';
    const kept = Object.entries(state[key] ?? {}).filter(isThePhones);
    next[key] = { ...initial, ...Object.fromEntries(kept) };
  }
  return next;
}

function findWaiting(state: Slices, table: SliceTable): Kept {
  const kept: Kept = {};
  for (const [key, { waits = {} }] of Object.entries(table)) {
    for (const [field, pick] of Object.entries(waits)) {
      const entries = (state[key]?.[field] ?? {}) as Fields;
      const picked = pick === 'whole' ? entries : pick(entries);
      if (Object.keys(picked).length > 0) kept[key] = { ...kept[key], [field]: picked };
    }
  }
  return kept;
}

/** What is there by now knows better. */
function merge(kept: Fields, current: Fields): Fields {
  // With kept `{ a: { x: 1, y: 2 } }` and current `{ a: { x: 5 } }`, this spread alone gives `a`
  // as `{ x: 5 }`; the loop then brings back `y`, for `{ x: 5, y: 2 }`. Deeper levels aren't
  // merged.
  const merged = { ...kept, ...current };
  for (const [id, old] of Object.entries(kept)) {
    const entry = current[id];
    if (isRecord(old) && isRecord(entry)) merged[id] = { ...old, ...entry };
  }
  return merged;
}

function giveBack(state: Slices, userId: string): Slices {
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

/** An account that signs in while another is still there sends that one away. */
const isDeparture = (state: Slices, action: UnknownAction): boolean =>
  isAnyOf(...departures)(action) && (readUserId(state) !== undefined || !auth.clearUser.match(action));

function leave(state: Slices, action: UnknownAction, table: SliceTable): Slices {
  const userId = readUserId(state);
  const next = forget(state, table);
  if (!userId || !next.Waiting) return next;
  // Read from the old state, because `forget` may have reset `Waiting` in `next`. The entries of
  // other people are carried over.
  const { [userId]: _, ...others } = readWaiting(state);
  const kept = auth.deleteUserSuccess.match(action) ? {} : findWaiting(state, table);
  const byPerson = Object.keys(kept).length > 0 ? { ...others, [userId]: kept } : others;
  return { ...next, Waiting: { byPerson } };
}

/** Lets everything that is a person's go with them, by the table's `owner`, and come back with them, by its `waits`. */
export function withPeople<State extends object>(reducer: Reducer<State>, table: SliceTable): Reducer<State> {
  return (state, action) => {
    if (!state) return reducer(state, action);
    const before = state as unknown as Slices;
    if (isDeparture(before, action)) {
      return reducer(leave(before, action, table) as unknown as State, action);
    }
    const next = reducer(state, action);
    if (!auth.setUser.match(action)) return next;
    const userId = readUserId(next as unknown as Slices);
    // A `setUser` for the person who is already signed in is no return, so nothing is merged.
    if (!userId || userId === readUserId(before)) return next;
    return giveBack(next as unknown as Slices, userId) as unknown as State;
  };
}
