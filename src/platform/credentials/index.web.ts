import type { CredentialStore, Credentials, FormerClient, SecretStore } from './types';

/** A page has no safe place for a secret, so it is known until the page closes. */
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
  async forgetPassword() {
    if (signIn.entry) signIn.entry = { ...signIn.entry, password: '' };
  },
};
export const formerClientStore = createStore<FormerClient>({});
