import * as SecureStore from 'expo-secure-store';
import { config } from '@/base/config';
import type { CredentialStore } from './types';

const KEY = 'credentials';
const options = {
  keychainService: `${config.APP_BUNDLE_ID}.signIn`,
  keychainAccessible: SecureStore.WHEN_UNLOCKED_THIS_DEVICE_ONLY,
};

export const credentialStore: CredentialStore = {
  async read() {
    const entry = await SecureStore.getItemAsync(KEY, options);
    return entry ? JSON.parse(entry) : undefined;
  },
  write: (credentials) => SecureStore.setItemAsync(KEY, JSON.stringify(credentials), options),
  remove: () => SecureStore.deleteItemAsync(KEY, options),
};
