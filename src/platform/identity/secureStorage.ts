import * as SecureStore from 'expo-secure-store';

// The app works in the background of a locked phone, and a session stays on the phone it was opened on.
const options = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

/** The SDK's names hold colons and brackets, which the secure store does not take. */
const nameOf = (key: string) => key.replace(/[^\w.-]/g, '_');

/** Keeps the account's session, with which new tokens are fetched, encrypted. */
export const secureStorage = {
  getItem: (key: string) => SecureStore.getItemAsync(nameOf(key), options),
  setItem: (key: string, value: string) => SecureStore.setItemAsync(nameOf(key), value, options),
  removeItem: (key: string) => SecureStore.deleteItemAsync(nameOf(key), options),
};
