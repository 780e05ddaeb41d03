import { createAction, type Reducer, type Store } from '@reduxjs/toolkit';
import { systemLog } from '@/base/log';
import { randomText } from '@/base/randomIds';
import { isRecent } from '@/base/time/isRecent';
import { whenIdle } from '@/base/whenIdle';
import { getAppState } from '@/platform/appState';
import { sentryCaptureException } from '@/platform/crashReporting';
import { storage } from '@/platform/keyValue';
import { provideStateWriter } from '@/state/access/saveStateNow';
import type { SliceTable } from '@/state/access/sliceTable';
import { applyChanges, type Changes, findChanges, hasRemovals, type StoredFields } from './changes';

type Texts = Record<string, string>;

/**
 * An entry of the key-value store. The entry "root" contains whole slices. Any other entry contains fields of the slice
 * that it is named after.
 */
interface StoredRecord {
  name: string;
  version: number;
  migrate?: (stored: StoredFields) => StoredFields;
  isStored(field: string): boolean;
  secrets(field: string): readonly string[];
}

export interface Persistor {
  /** Restores all stored data immediately. Changes are written from then on. */
  persist(): void;
  /** Writes pending changes at once. Call this before the phone may end the app. */
  flush(): void;
  isRestored(): boolean;
  subscribe(listener: () => void): () => void;
}

const ROOT = 'root';
const DEFAULT_VERSION = -1;
const WRITE_INTERVAL_MS = 1000;
const EDITION_LENGTH = 8;

const restoreRecord = createAction<{ name: string; fields: StoredFields }>('persist/RESTORE');

export function withRestore<State extends object>(reducer: Reducer<State>): Reducer<State> {
  return (state, action) => {
    if (!state || !restoreRecord.match(action)) return reducer(state, action);
    const { name, fields } = action.payload;
    if (name === ROOT) return { ...state, ...fields };
    return { ...state, [name]: { ...(state as Record<string, StoredFields>)[name], ...fields } };
  };
}

/**
 * Returns all records. The root record comes first, so that a slice's own record takes precedence if both contain a
 * field.
 */
function listRecords(table: SliceTable): StoredRecord[] {
  const records: StoredRecord[] = [
    {
      name: ROOT,
      version: DEFAULT_VERSION,
      isStored: (key) => table[key]?.persist?.root === true,
      secrets: (key) => table[key]?.persist?.redact ?? [],
    },
  ];
  for (const [name, { persist }] of Object.entries(table)) {
    if (!persist?.own) continue;
    const { own, version = DEFAULT_VERSION, migrate, redact = [] } = persist;
    const isStored = (field: string) =>
      'only' in own ? own.only.includes(field) : !own.except.includes(field);
    records.push({ name, version, migrate, isStored, secrets: () => redact });
  }
  return records;
}

function encode(value: unknown, secrets: readonly string[]): string | undefined {
  if (secrets.length === 0) return JSON.stringify(value);
  return JSON.stringify(value, (member, inner) => (secrets.includes(member) ? undefined : inner));
}

/**
 * Parses a stored text and leaves out secrets. Requests that were running when the app closed are marked as not
 * running. Otherwise a button would wait for them forever.
 */
function decode(text: string, secrets: readonly string[]): unknown {
  const isWaiting = text.includes('"loading":true');
  if (secrets.length === 0 && !isWaiting) return JSON.parse(text);
  return JSON.parse(text, (member, inner) => {
    if (secrets.includes(member)) return undefined;
    return member === 'loading' && inner === true ? false : inner;
  });
}

const storageKey = (record: StoredRecord) => `persist:${record.name}`;
/**
 * Returns the key of a second entry, which contains the changes since the whole record was written, and the `edition`
 * of that record.
 */
const changesKey = (record: StoredRecord) => `${storageKey(record)}:changes`;

function report(message: string, error: unknown, record: StoredRecord): void {
  // Don't log the parser's message: it quotes the stored text, which is private.
  const shown = error instanceof SyntaxError ? new Error(`${message}: malformed text`) : error;
  systemLog.error(`${message} (${record.name}):`, shown);
  sentryCaptureException({
    error: shown,
    tags: { functionName: 'persistence' },
    extra: { record: record.name },
  });
}

/**
 * Restores a record and writes it when the state changes. Records grow over the years, while a cook changes little of
 * them. The whole record is therefore seldom written, and a second entry contains the changes since.
 */
function openRecord(record: StoredRecord, store: Store) {
  /** Content of the record in the storage. If undefined, the whole record is written next. */
  let base: StoredFields | undefined;
  /** Id of the record in the storage. Changes with another id belong to an earlier record and are ignored. */
  let edition: string | undefined;
  let length = 0;
  /**
   * The text of the changes that was last written or read. `spent` is the total length of these texts since the whole
   * record was written.
   */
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
    fields = Object.fromEntries(Object.entries(fields).filter(([field]) => record.isStored(field)));
    store.dispatch(restoreRecord({ name: record.name, fields }));
    // Write the whole record next if it contains secrets or fields that no longer belong there.
    const isClean = entries.every(
      ([field, text]) =>
        record.isStored(field) && !record.secrets(field).some((member) => text.includes(`"${member}":`)),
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

  /** Returns whether the whole record was written. */
  function write(state: Record<string, StoredFields>): boolean {
    /** The changes to write if there is no space for the whole record. */
    let pendingChanges: string | undefined;
    const source = record.name === ROOT ? state : (state[record.name] ?? {});
    const fields = Object.fromEntries(Object.entries(source).filter(([field]) => record.isStored(field)));
    if (base) {
      const changes = findChanges(base, fields);
      const text = encodeChanges(changes);
      if (text === changesText && !failing) return false;
      // Whether this page was the last to write the changes. Another page of the app in the same browser may have
      // written the record since.
      const isOwn = storage.getString(changesKey(record)) === changesText;
      // Write the changes alone only while they are shorter than the record and remove nothing. Data of a removed
      // account or appliance must not stay on the phone.
      if (isOwn && spent + text.length < length && !hasRemovals(base, changes)) {
        failing = !writeChanges(text);
        return false;
      }
      if (isOwn && text !== changesText) pendingChanges = text;
    }
    failing = !writeWhole(fields);
    if (failing && pendingChanges) writeChanges(pendingChanges);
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
        // Report only the first of several failures. The next change of the state tries to write again.
        if (!failing) report('A record can not be stored', error, record);
        failing = true;
        return true;
      }
    },
  };
}

/**
 * Stores the fields that are listed in the table's `persist` columns. Nothing is read or written before `persist()` is
 * called.
 */
export function createPersistor(store: Store, table: SliceTable): Persistor {
  const records = listRecords(table).map((record) => openRecord(record, store));
  const listeners = new Set<() => void>();
  let restored = false;
  let cancelWrite: (() => void) | undefined;
  let hasChanges = false;
  let flushedAt: number | undefined;

  function flush(): void {
    flushedAt = Date.now();
    cancelWrite?.();
    cancelWrite = undefined;
    hasChanges = false;
    const state = store.getState();
    if (restored) for (const record of records) record.write(state);
  }

  /** Writes the records one by one between frames. Writing all of them together would interrupt scrolling. */
  function writeFrom(index: number, state: Record<string, StoredFields>): void {
    cancelWrite = whenIdle(() => {
      let next = index;
      while (next < records.length && !records[next]?.write(state)) next += 1;
      if (next < records.length) return writeFrom(next + 1, state);
      cancelWrite = undefined;
      if (hasChanges) writeSoon();
    });
  }

  // Gathers changes for a second, because probe readings change the state several times a second.
  function writeSoon(): void {
    hasChanges = true;
    const now = Date.now();
    if (getAppState() === 'background' && !isRecent(flushedAt, WRITE_INTERVAL_MS, now)) {
      flushedAt = now;
      // Write without a timer, because Android runs none in the background. The microtask runs after all changes that
      // follow from this one.
      queueMicrotask(flush);
    }
    if (cancelWrite) return;
    const timer = setTimeout(() => {
      // While the app is in the background, write everything immediately: the phone may end the app at any moment.
      if (getAppState() !== 'active') return flush();
      hasChanges = false;
      writeFrom(0, store.getState());
    }, WRITE_INTERVAL_MS);
    cancelWrite = () => clearTimeout(timer);
  }

  return {
    persist() {
      if (restored) return;
      for (const record of records) record.restore();
      restored = true;
      provideStateWriter(flush);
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
