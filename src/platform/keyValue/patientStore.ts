import { systemLog } from '@/base/log';
import { sentryCaptureException } from '@/platform/crashReporting';
import type { KeyValueStore, PhoneStore, Value } from './types';

const lengthOf = (value: Value | undefined) => String(value ?? '').length;

/** Spares the callers a phone without room: they can neither help it nor stop for it. */
export function createPatientStore(phone: PhoneStore): KeyValueStore {
  /** What the phone couldn't write; nothing where it couldn't remove. */
  const held = new Map<string, Value | undefined>();
  const listeners = new Set<(key: string) => void>();
  /** Of the longest value that had no room; nothing when there was room for as much since. */
  let refusedLength: number | undefined;

  function tell(key: string): void {
    for (const listener of [...listeners]) listener(key);
  }

  function noteFailure(error: unknown, length: number): void {
    if (refusedLength === undefined) {
      systemLog.error('The phone can not store:', error);
      sentryCaptureException({ error, tags: { functionName: 'storage' } });
    }
    refusedLength = Math.max(refusedLength ?? 0, length);
  }

  function put(key: string, value: Value | undefined): boolean {
    const length = lengthOf(value);
    try {
      if (value === undefined) phone.remove(key);
      else phone.set(key, value);
    } catch (error) {
      noteFailure(error, length);
      return false;
    }
    held.delete(key);
    if (refusedLength !== undefined && length >= refusedLength) refusedLength = undefined;
    return true;
  }

  function write(key: string, value: Value | undefined): boolean {
    if (!put(key, value)) return false;
    // Where so much had room, shorter ones may have it, too.
    for (const [heldKey, other] of held) if (lengthOf(other) <= lengthOf(value)) put(heldKey, other);
    tell(key);
    return true;
  }

  function change(key: string, value: Value | undefined): boolean {
    if (write(key, value)) return true;
    held.set(key, value);
    tell(key);
    return false;
  }

  const reader =
    <Type extends Value>(read: (key: string) => Type | undefined) =>
    (key: string) =>
      held.has(key) ? (held.get(key) as Type | undefined) : read(key);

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
