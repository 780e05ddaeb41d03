import { createAction, type Reducer, type Store } from '@reduxjs/toolkit';
import { systemLog } from '@/base/log';
import { randomText } from '@/base/randomIds';
import { isRecent } from '@/base/time/isRecent';
import { whenIdle } from '@/base/whenIdle';
import { getAppState } from '@/platform/appState';
import { sentryCaptureException } from '@/platform/crashReporting';
import { storage } from '@/platform/keyValue';
import type { SliceTable } from '@/state/access/sliceTable';
import { provideWriting } from '@/state/access/storeAtOnce';
import { applyChanges, type Changes, findChanges, isLoss, type StoredFields } from './changes';

type Texts = Record<string, string>;

/** One text of the key-value store: whole slices under the name "root", or fields of the slice it is named after. */
interface StoredRecord {
  name: string;
  version: number;
  migrate?: (stored: StoredFields) => StoredFields;
  holds(field: string): boolean;
  secrets(field: string): readonly string[];
}

export interface Persistor {
  /** Restores everything that is stored, at once; from then on changes are written. */
  persist(): void;
  /** Writes what still waits. For the moment before the app may be ended. */
  flush(): void;
  isRestored(): boolean;
  subscribe(listener: () => void): () => void;
}

const ROOT = 'root';
const DEFAULT_VERSION = -1;
const WRITE_INTERVAL_MS = 1000;
const EDITION_LENGTH = 8;

/** Stored fields take the place of the current ones, whatever these hold. */
const restoreRecord = createAction<{ name: string; fields: StoredFields }>('persist/RESTORE');

export function withRestore<State extends object>(reducer: Reducer<State>): Reducer<State> {
  return (state, action) => {
    if (!state || !restoreRecord.match(action)) return reducer(state, action);
    const { name, fields } = action.payload;
    if (name === ROOT) return { ...state, ...fields };
    return { ...state, [name]: { ...(state as Record<string, StoredFields>)[name], ...fields } };
  };
}

/** The root record comes first: where a field is stored twice, the slice's own record has the last word. */
function listRecords(table: SliceTable): StoredRecord[] {
  const records: StoredRecord[] = [
    {
      name: ROOT,
      version: DEFAULT_VERSION,
      holds: (key) => table[key]?.persist?.root === true,
      secrets: (key) => table[key]?.persist?.redact ?? [],
    },
  ];
  for (const [name, { persist }] of Object.entries(table)) {
    if (!persist?.own) continue;
    const { own, version = DEFAULT_VERSION, migrate, redact = [] } = persist;
    const holds = (field: string) => ('only' in own ? own.only.includes(field) : !own.except.includes(field));
    records.push({ name, version, migrate, holds, secrets: () => redact });
  }
  return records;
}

function encode(value: unknown, secrets: readonly string[]): string | undefined {
  if (secrets.length === 0) return JSON.stringify(value);
  return JSON.stringify(value, (member, inner) => (secrets.includes(member) ? undefined : inner));
}

/** Requests that ran when the app was closed run no more: a button would wait for them for ever. */
function decode(text: string, secrets: readonly string[]): unknown {
  const isWaiting = text.includes('"loading":true');
  if (secrets.length === 0 && !isWaiting) return JSON.parse(text);
  return JSON.parse(text, (member, inner) => {
    if (secrets.includes(member)) return undefined;
    return member === 'loading' && inner === true ? false : inner;
  });
}

const storageKey = (record: StoredRecord) => `persist:${record.name}`;
/** Holds what has changed since the record was written, and in which writing of it. */
const changesKey = (record: StoredRecord) => `${storageKey(record)}:changes`;

function report(what: string, error: unknown, record: StoredRecord): void {
  // The parser's message quotes the stored text, which is the user's own.
  const shown = error instanceof SyntaxError ? new Error(`${what}: malformed text`) : error;
  systemLog.error(`${what} (${record.name}):`, shown);
  sentryCaptureException({
    error: shown,
    tags: { functionName: 'persistence' },
    extra: { record: record.name },
  });
}

/**
 * Keeps one record in step with the state. A record grows with the years, and the readings of a cook change little of it, so
 * it is seldom written whole: a text beside it holds what has changed since.
 */
function openRecord(record: StoredRecord, store: Store) {
  /** What the written record holds; without it the next writing begins anew. */
  let base: StoredFields | undefined;
  /** Names that writing, so that changes of an earlier one aren't taken for its own. */
  let edition: string | undefined;
  let length = 0;
  /** The text of the changes as it was last written or read, and how much such texts have come to. */
  let changesText: string | undefined;
  let spent = 0;
  let failing = false;

  function restoreChanges(fields: StoredFields): StoredFields {
    if (!changesText) return fields;
    try {
      const [origin, changes] = decode(changesText, []) as [string, Changes];
      return origin === edition ? applyChanges(fields, changes) : fields;
    } catch (error) {
      report('The changes of a stored record can not be read', error, record);
      return fields;
    }
  }

  function restore(): void {
    const stored = storage.getString(storageKey(record));
    if (stored === undefined) return;
    const { _persist, ...texts }: Texts = JSON.parse(stored);
    const marker = _persist ? JSON.parse(_persist) : {};
    const { version = DEFAULT_VERSION } = marker;
    const entries = Object.entries(texts);
    const written = Object.fromEntries(
      entries.map(([field, text]) => [field, decode(text, record.secrets(field))]),
    );
    edition = marker.edition;
    changesText = storage.getString(changesKey(record));
    let fields = restoreChanges(written);
    const outdated = version < record.version;
    if (outdated && record.migrate) fields = record.migrate(fields);
    fields = Object.fromEntries(Object.entries(fields).filter(([field]) => record.holds(field)));
    store.dispatch(restoreRecord({ name: record.name, fields }));
    // What an older version has left there, above all secrets, goes with the next writing.
    const isClean = entries.every(
      ([field, text]) =>
        record.holds(field) && !record.secrets(field).some((member) => text.includes(`"${member}":`)),
    );
    if (!edition || outdated || !isClean) return;
    base = written;
    length = stored.length;
    spent = changesText?.length ?? 0;
  }

  function encodeChanges(changes: Changes): string {
    const texts = Object.entries(changes).map(
      ([field, change]) => `${JSON.stringify(field)}:${encode(change, record.secrets(field))}`,
    );
    return `["${edition}",{${texts.join(',')}}]`;
  }

  function writeChanges(text: string): boolean {
    if (!storage.write(changesKey(record), text)) return false;
    changesText = text;
    spent += text.length;
    return true;
  }

  function writeWhole(fields: StoredFields): boolean {
    const next = randomText(EDITION_LENGTH);
    const texts = Object.entries(fields).map(([field, value]) => [
      field,
      encode(value, record.secrets(field)),
    ]);
    const _persist = JSON.stringify({ version: record.version, rehydrated: true, edition: next });
    const text = JSON.stringify({ ...Object.fromEntries(texts), _persist });
    if (!storage.write(storageKey(record), text)) return false;
    base = fields;
    edition = next;
    length = text.length;
    spent = 0;
    return writeChanges(encodeChanges({}));
  }

  /** Says whether that was much. */
  function write(state: Record<string, StoredFields>): boolean {
    /** What still has to be stored where there is no room for all of it. */
    let owed: string | undefined;
    const source = record.name === ROOT ? state : (state[record.name] ?? {});
    const fields = Object.fromEntries(Object.entries(source).filter(([field]) => record.holds(field)));
    if (base) {
      const changes = findChanges(base, fields);
      const text = encodeChanges(changes);
      if (text === changesText && !failing) return false;
      // Another page of the same browser may have written the record anew.
      const isOwn = storage.getString(changesKey(record)) === changesText;
      // Nothing of an account or an appliance that has gone stays on the phone.
      if (isOwn && spent + text.length < length && !isLoss(base, changes)) {
        failing = !writeChanges(text);
        return false;
      }
      if (isOwn && text !== changesText) owed = text;
    }
    failing = !writeWhole(fields);
    if (failing && owed) writeChanges(owed);
    return true;
  }

  return {
    restore() {
      try {
        restore();
      } catch (error) {
        report('A stored record can not be read', error, record);
      }
    },
    write(state: Record<string, StoredFields>): boolean {
      try {
        return write(state);
      } catch (error) {
        // The next change tries again; one report is enough until then.
        if (!failing) report('A record can not be stored', error, record);
        failing = true;
        return true;
      }
    },
  };
}

/** Keeps what the table's `persist` columns name. Nothing is read or written before `persist()`. */
export function createPersistor(store: Store, table: SliceTable): Persistor {
  const records = listRecords(table).map((record) => openRecord(record, store));
  const listeners = new Set<() => void>();
  let restored = false;
  /** Calls off the writing that is under way or planned. */
  let callOff: (() => void) | undefined;
  let hasNews = false;
  let flushedAt: number | undefined;

  function flush(): void {
    flushedAt = Date.now();
    callOff?.();
    callOff = undefined;
    hasNews = false;
    const state = store.getState();
    if (restored) for (const record of records) record.write(state);
  }

  /** One record after the other, each between two frames: all at once would hold up a person who scrolls. */
  function writeFrom(index: number, state: Record<string, StoredFields>): void {
    callOff = whenIdle(() => {
      let next = index;
      while (next < records.length && !records[next]?.write(state)) next += 1;
      if (next < records.length) return writeFrom(next + 1, state);
      callOff = undefined;
      if (hasNews) writeSoon();
    });
  }

  // Probe readings change the state several times a second, so changes are gathered.
  function writeSoon(): void {
    hasNews = true;
    const now = Date.now();
    if (getAppState() === 'background' && !isRecent(flushedAt, WRITE_INTERVAL_MS, now)) {
      flushedAt = now;
      // Android runs no timers in the background. What follows from this change is written with it.
      queueMicrotask(flush);
    }
    if (callOff) return;
    const timer = setTimeout(() => {
      // From the background the phone may end the app at any moment.
      if (getAppState() !== 'active') return flush();
      hasNews = false;
      writeFrom(0, store.getState());
    }, WRITE_INTERVAL_MS);
    callOff = () => clearTimeout(timer);
  }

  return {
    persist() {
      if (restored) return;
      for (const record of records) record.restore();
      restored = true;
      provideWriting(flush);
      store.subscribe(writeSoon);
      writeSoon();
      for (const listener of listeners) listener();
    },
    flush,
    isRestored: () => restored,
    subscribe(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}
