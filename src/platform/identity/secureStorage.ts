import * as SecureStore from 'expo-secure-store';
import { authLog } from '@/base/log';

// Options of the secure store. Its entries can be read while the phone is locked, because the app also works in the
// background. They aren't copied to other phones.
const options = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

/** Returns the name of an entry. The SDK's keys contain colons and brackets, which the secure store doesn't allow. */
const nameOf = (key: string) => key.replace(/[^\w.-]/g, '_');

/**
 * Sessions that the phone couldn't store, for example because it has no free space. They are kept in memory until the
 * app closes, because the SDK refuses the sign-in if `setItem` throws.
 */
const unstoredSessions = new Map<string, string>();

/** Encrypted storage for the account's session, which is needed to request new tokens. */
export const secureStorage = {
  getItem: async (key: string) => unstoredSessions.get(key) ?? SecureStore.getItemAsync(nameOf(key), options),
  async setItem(key: string, value: string) {
    unstoredSessions.set(key, value);
    try {
      await SecureStore.setItemAsync(nameOf(key), value, options);
      if (unstoredSessions.get(key) === value) unstoredSessions.delete(key);
    } catch (error) {
      authLog.error('Failed to store the session:', error);
    }
  },
  async removeItem(key: string) {
    unstoredSessions.delete(key);
    await SecureStore.deleteItemAsync(nameOf(key), options);
  },
};
