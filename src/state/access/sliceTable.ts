import type { Reducer } from '@reduxjs/toolkit';

/**
 * The parts of a slice that are stored on the phone. `own`: some of its fields, in a separate record. `root`: the whole
 * slice, in the record that slices share.
 */
interface Persistence {
  own?: { only: readonly string[] } | { except: readonly string[] };
  /** Version of the separate record. `migrate` converts older versions. */
  version?: number;
  migrate?: (stored: Record<string, unknown>) => Record<string, unknown>;
  root?: boolean;
  /** Fields that are never stored, at any depth of the slice. */
  redact?: readonly string[];
}

type Owner = 'phone' | 'user';

/** A field's records, keyed by id. */
// biome-ignore lint/suspicious/noExplicitAny: each field has its own records
type Entries = Record<string, any>;

interface SliceRow {
  // biome-ignore lint/suspicious/noExplicitAny: each reducer has its own state
  reducer: Reducer<any>;
  // biome-ignore lint/suspicious/noExplicitAny: each action creator has its own payload
  actions: Record<string, (...args: any[]) => any>;
  /**
   * Whether the phone or the user owns each field. The user's fields are cleared when they sign out. A single 'user'
   * applies to the whole slice.
   */
  owner: 'user' | Record<string, Owner>;
  /**
   * Fields that are restored when the same user signs in again. A function selects which entries of the field to
   * restore.
   */
  restoredAtSignIn?: Record<string, 'whole' | ((entries: Entries) => Entries)>;
  persist?: Persistence;
}

export type SliceTable = Record<string, SliceRow>;
export type StateOf<Table extends SliceTable> = { [Key in keyof Table]: ReturnType<Table[Key]['reducer']> };

/** Requires an owner for every field. */
export type OwnersOf<Table extends SliceTable> = {
  [Key in keyof Table]: 'user' | Record<keyof Required<StateOf<Table>[Key]>, Owner>;
};

export function getSliceColumn<Table extends SliceTable, Name extends 'reducer' | 'actions' | 'owner'>(
  table: Table,
  name: Name,
) {
  const entries = Object.entries(table).map(([key, row]) => [key, row[name]]);
  return Object.fromEntries(entries) as { [Key in keyof Table]: Table[Key][Name] };
}
