import * as SecureStore from 'expo-secure-store';
import { authLog } from '@/base/log';

// The app works in the background of a locked phone, and a session stays on the phone it was opened on.
const options = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

/** The SDK's names hold colons and brackets, which the secure store does not take. */
const nameOf = (key: string) => key.replace(/[^\w.-]/g, '_');

/** What the phone has no room for. The SDK would refuse the sign-in, which works well without it until the app ends. */
const held = new Map<string, string>();

/** Keeps the account's session, with which new tokens are fetched, encrypted. */
export const secureStorage = {
  getItem: async (key: string) => held.get(key) ?? SecureStore.getItemAsync(nameOf(key), options),
  async setItem(key: string, value: string) {
    held.set(key, value);
    try {
      await SecureStore.setItemAsync(nameOf(key), value, options);
      if (held.get(key) === value) held.delete(key);
    } catch (error) {
      authLog.error('The session can not be stored:', error);
    }
  },
  async removeItem(key: string) {
    held.delete(key);
    await SecureStore.deleteItemAsync(nameOf(key), options);
  },
};
