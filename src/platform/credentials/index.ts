import * as SecureStore from 'expo-secure-store';
import { config } from '@/base/config';
import type { CredentialStore, Credentials, FormerClient, SecretStore } from './types';

const options = {
  keychainService: `${config.APP_BUNDLE_ID}.signIn`,
  keychainAccessible: SecureStore.WHEN_UNLOCKED_THIS_DEVICE_ONLY,
};

const createStore = <Secret>(key: string): SecretStore<Secret> => ({
  async read() {
    const entry = await SecureStore.getItemAsync(key, options);
    return entry ? JSON.parse(entry) : undefined;
  },
  write: (secret) => SecureStore.setItemAsync(key, JSON.stringify(secret), options),
  remove: () => SecureStore.deleteItemAsync(key, options),
});

/** Storage for the credentials of the last sign-in by email, which fill in the sign-in form. */
export const credentialStore: CredentialStore = {
  ...createStore<Credentials>('credentials'),
  deletePassword: async () => undefined,
};
/**
 * Storage for the client id and token of the user who has signed out, until the cloud has been notified of the
 * sign-out.
 */
export const formerClientStore = createStore<FormerClient>('formerClient');
