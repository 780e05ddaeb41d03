import { expect, test, vi } from 'vitest';
import { sentryCaptureException } from '@/platform/crashReporting';
import { createResilientStore } from './resilientStore';
import type { Value } from './types';

vi.mock('@/platform/crashReporting', () => ({ sentryCaptureException: vi.fn() }));

/** Simulates a phone that can only store values of up to `room` characters. */
function open(room: number) {
  const stored = new Map<string, Value>();
  const phone = { room, stored };
  const checkRoom = (value: Value) => {
    if (String(value).length > phone.room) throw new Error('No space left on device');
  };
  const storage = createResilientStore({
    getBoolean: (key) => stored.get(key) as boolean | undefined,
    getNumber: (key) => stored.get(key) as number | undefined,
    getString: (key) => stored.get(key) as string | undefined,
    set(key, value) {
      checkRoom(value);
      stored.set(key, value);
    },
    remove(key) {
      checkRoom('');
      stored.delete(key);
    },
  });
  return { phone, storage };
}

test('values without space on the phone are kept in memory, and stored when there is space', () => {
  const { phone, storage } = open(10);
  storage.set('old', 'value');
  const listener = vi.fn();
  storage.subscribe(listener);
  phone.room = -1;

  expect(storage.set('unit', 'celsius')).toBe(false);
  expect(storage.set('isSeen', true)).toBe(false);
  storage.remove('old');
  expect(storage.write('record', 'text')).toBe(false);
  expect(listener.mock.calls).toEqual([['unit'], ['isSeen'], ['old']]);
  expect([storage.getString('unit'), storage.getBoolean('isSeen')]).toEqual(['celsius', true]);
  expect([storage.getString('old'), storage.getString('record')]).toEqual([undefined, undefined]);
  expect(sentryCaptureException).toHaveBeenCalledOnce();

  phone.room = 10;
  expect(storage.set('region', 'CA-QC')).toBe(true);
  expect(Object.fromEntries(phone.stored)).toEqual({ region: 'CA-QC', isSeen: true });
  expect(storage.write('record', 'long text')).toBe(true);
  expect(phone.stored.get('unit')).toBe('celsius');

  storage.set('unit', 'kelvin');
  storage.set('region', 'CA-QC');
  expect([storage.getString('unit'), phone.stored.get('unit')]).toEqual(['kelvin', 'kelvin']);
});
