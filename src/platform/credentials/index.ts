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

/** The last e-mail sign-in, for the form to fill itself. */
export const credentialStore: CredentialStore = {
  ...createStore<Credentials>('credentials'),
  forgetPassword: async () => undefined,
};
/** There while the cloud has yet to hear that its person has left. */
export const formerClientStore = createStore<FormerClient>('formerClient');
