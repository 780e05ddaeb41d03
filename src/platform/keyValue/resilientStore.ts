import { systemLog } from '@/base/log';
import { sentryCaptureException } from '@/platform/crashReporting';
import type { KeyValueStore, PhoneStore, Value } from './types';

const lengthOf = (value: Value | undefined) => String(value ?? '').length;

/**
 * Returns a store that also works while the phone has no free space. Values are then kept in memory, because callers
 * can't do anything about an error.
 */
export function createResilientStore(phone: PhoneStore): KeyValueStore {
  /** Values that the phone couldn't write, by key. If it couldn't remove a key, the value is undefined. */
  const unstoredValues = new Map<string, Value | undefined>();
  const listeners = new Set<(key: string) => void>();
  /** Length of the longest value that didn't fit. Undefined once a value of this length was stored. */
  let failedLength: number | undefined;

  function notifyListeners(key: string): void {
    for (const listener of [...listeners]) listener(key);
  }

  function recordFailure(error: unknown, length: number): void {
    if (failedLength === undefined) {
      systemLog.error('Failed to store a value:', error);
      sentryCaptureException({ error, tags: { functionName: 'storage' } });
    }
    failedLength = Math.max(failedLength ?? 0, length);
  }

  function storeValue(key: string, value: Value | undefined): boolean {
    const length = lengthOf(value);
    try {
      if (value === undefined) phone.remove(key);
      else phone.set(key, value);
    } catch (error) {
      recordFailure(error, length);
      return false;
    }
    unstoredValues.delete(key);
    if (failedLength !== undefined && length >= failedLength) failedLength = undefined;
    return true;
  }

  function write(key: string, value: Value | undefined): boolean {
    if (!storeValue(key, value)) return false;
    // Retry values that aren't longer than this one. As this one fits, they may now fit, too.
    for (const [heldKey, other] of unstoredValues)
      if (lengthOf(other) <= lengthOf(value)) storeValue(heldKey, other);
    notifyListeners(key);
    return true;
  }

  function change(key: string, value: Value | undefined): boolean {
    if (write(key, value)) return true;
    unstoredValues.set(key, value);
    notifyListeners(key);
    return false;
  }

  const reader =
    <Type extends Value>(read: (key: string) => Type | undefined) =>
    (key: string) =>
      unstoredValues.has(key) ? (unstoredValues.get(key) as Type | undefined) : read(key);

  return {
    getBoolean: reader(phone.getBoolean),
    getNumber: reader(phone.getNumber),
    getString: reader(phone.getString),
    set: change,
    write,
    remove: (key) => void change(key, undefined),
    subscribe: (listener) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}
