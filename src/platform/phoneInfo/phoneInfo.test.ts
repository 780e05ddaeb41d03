import { expect, test, vi } from 'vitest';
import { storage } from '@/platform/keyValue';
import { phoneInfo } from './index.ios';

/**
 * Simulates the library's id, which a backup restores on another phone, and the vendor's id, which is different on each
 * phone.
 */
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

const readId = () => phoneInfo.properties.getUniqueId?.();

test('an iPhone that was set up from another phone’s backup gets its own id, and keeps it', async () => {
  // Start with an id from an earlier release of the app.
  phone.id = 'earlier';
  expect([await readId(), await readId()]).toEqual(['earlier', 'earlier']);

  phone.vendorId = 'second';
  phone.keychain = new Map();
  expect([await readId(), await readId(), phone.id]).toEqual(['second', 'second', 'second']);

  // Simulate that the app was installed again on the same phone, which keeps its id.
  storage.remove('phoneInfo.owner');
  phone.vendorId = 'third';
  expect(await readId()).toBe('second');
});
