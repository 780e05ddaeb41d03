import { expect, test, vi } from 'vitest';
import { sentryCaptureException } from '@/platform/crashReporting';
import { createPatientStore } from './patientStore';
import type { Value } from './types';

vi.mock('@/platform/crashReporting', () => ({ sentryCaptureException: vi.fn() }));

/** A phone with room for values of so many letters. */
function open(room: number) {
  const stored = new Map<string, Value>();
  const phone = { room, stored };
  const checkRoom = (value: Value) => {
    if (String(value).length > phone.room) throw new Error('No space left on device');
  };
  const storage = createPatientStore({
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

test('what a phone has no room for holds all the same, and is stored once there is room', () => {
  const { phone, storage } = open(10);
  storage.set('old', 'value');
  const heard = vi.fn();
  storage.subscribe(heard);
  phone.room = -1;

  expect(storage.set('unit', 'celsius')).toBe(false);
  expect(storage.set('isSeen', true)).toBe(false);
  storage.remove('old');
  expect(storage.write('record', 'text')).toBe(false);
  expect(heard.mock.calls).toEqual([['unit'], ['isSeen'], ['old']]);
  expect([storage.getString('unit'), storage.getBoolean('isSeen')]).toEqual(['celsius', true]);
  expect([storage.getString('old'), storage.getString('record')]).toEqual([undefined, undefined]);
  expect(sentryCaptureException).toHaveBeenCalledOnce();

  phone.room = 10;
  expect(storage.set('region', 'CA-QC')).toBe(true);
  expect(Object.fromEntries(phone.stored)).toEqual({ region: 'CA-QC', isSeen: true });
  expect(storage.write('record', 'long text')).toBe(true);
  expect(phone.stored.get('unit')).toBe('celsius');
});
