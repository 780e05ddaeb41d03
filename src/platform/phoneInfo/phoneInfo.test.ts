import { expect, test, vi } from 'vitest';
import { storage } from '@/platform/keyValue';
import { phoneInfo } from './index.ios';

/** The library keeps its id where a backup takes it along, and the phone's vendor id is its own. */
const phone = vi.hoisted(() => ({ id: 'first', vendorId: 'first', keychain: new Map<string, string>() }));
vi.mock('react-native-device-info', () => ({
  getUniqueId: async () => phone.id,
  syncUniqueId: async () => {
    phone.id = phone.vendorId;
    return phone.id;
  },
  isLocationEnabled: async () => true,
}));
vi.mock('expo-secure-store', () => ({
  AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY: 1,
  getItemAsync: async (key: string) => phone.keychain.get(key) ?? null,
  setItemAsync: async (key: string, value: string) => void phone.keychain.set(key, value),
}));

const readId = () => phoneInfo.readings.getUniqueId?.();

test('an iPhone that was set up from another’s backup gets an id of its own, and keeps it', async () => {
  // It was made by an earlier release.
  phone.id = 'earlier';
  expect([await readId(), await readId()]).toEqual(['earlier', 'earlier']);

  phone.vendorId = 'second';
  phone.keychain = new Map();
  expect([await readId(), await readId(), phone.id]).toEqual(['second', 'second', 'second']);

  // Installed anew, it is still the same phone.
  storage.remove('phoneInfo.owner');
  phone.vendorId = 'third';
  expect(await readId()).toBe('second');
});
