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

interface SliceRow {
  // biome-ignore lint/suspicious/noExplicitAny: each reducer has a state of its own
  reducer: Reducer<any>;
  // biome-ignore lint/suspicious/noExplicitAny: each creator has a payload of its own
  actions: Record<string, (...args: any[]) => any>;
  persist?: Persistence;
}

export type SliceTable = Record<string, SliceRow>;
export type StateOf<Table extends SliceTable> = { [Key in keyof Table]: ReturnType<Table[Key]['reducer']> };

/** One column of the table, by slice key. */
export function column<Table extends SliceTable, Name extends 'reducer' | 'actions'>(
  table: Table,
  name: Name,
) {
  const entries = Object.entries(table).map(([key, row]) => [key, row[name]]);
  return Object.fromEntries(entries) as { [Key in keyof Table]: Table[Key][Name] };
}
