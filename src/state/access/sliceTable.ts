import type { Reducer } from '@reduxjs/toolkit';

/** What of a slice survives a restart: a stored record of its own, and whether the root record holds it whole. */
interface Persistence {
  own?: { only: readonly string[] } | { except: readonly string[] };
  /** The version of the own record; `migrate` lifts an older one to it. */
  version?: number;
  migrate?: (stored: Record<string, unknown>) => Record<string, unknown>;
  root?: boolean;
  /** Members that are never written to storage, at whatever depth of the slice they stand. */
  redact?: readonly string[];
}

type Owner = 'phone' | 'person';

/** Records by their ids. */
// biome-ignore lint/suspicious/noExplicitAny: each field has records of its own
type Entries = Record<string, any>;

interface SliceRow {
  // biome-ignore lint/suspicious/noExplicitAny: each reducer has a state of its own
  reducer: Reducer<any>;
  // biome-ignore lint/suspicious/noExplicitAny: each creator has a payload of its own
  actions: Record<string, (...args: any[]) => any>;
  /** Whose each field is: what is the person's goes when they leave. All of a slice may be. */
  owner: 'person' | Record<string, Owner>;
  /** The person's fields that are there again when they come back, or what of them is. */
  waits?: Record<string, 'whole' | ((entries: Entries) => Entries)>;
  persist?: Persistence;
}

export type SliceTable = Record<string, SliceRow>;
export type StateOf<Table extends SliceTable> = { [Key in keyof Table]: ReturnType<Table[Key]['reducer']> };

/** Every field has an owner. */
export type OwnersOf<Table extends SliceTable> = {
  [Key in keyof Table]: 'person' | Record<keyof Required<StateOf<Table>[Key]>, Owner>;
};

/** One column of the table, by slice key. */
export function column<Table extends SliceTable, Name extends 'reducer' | 'actions' | 'owner'>(
  table: Table,
  name: Name,
) {
  const entries = Object.entries(table).map(([key, row]) => [key, row[name]]);
  return Object.fromEntries(entries) as { [Key in keyof Table]: Table[Key][Name] };
}
