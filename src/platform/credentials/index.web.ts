import type { CredentialStore, Credentials, FormerClient, SecretStore } from './types';

/** Returns a store that keeps its secret only until the page closes, because browsers have no safe storage. */
function createStore<Secret>(place: { entry?: Secret }): SecretStore<Secret> {
  return {
    read: async () => place.entry,
    async write(secret) {
      place.entry = secret;
    },
    async remove() {
      place.entry = undefined;
    },
  };
}

const signIn: { entry?: Credentials } = {};

export const credentialStore: CredentialStore = {
  ...createStore(signIn),
  async deletePassword() {
    if (signIn.entry) signIn.entry = { ...signIn.entry, password: '' };
  },
};
export const formerClientStore = createStore<FormerClient>({});
