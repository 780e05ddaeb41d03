import type { Credentials, FormerClient, SecretStore } from './types';

/** A page has no safe place for a secret, so it is known until the page closes. */
function createStore<Secret>(): SecretStore<Secret> {
  let entry: Secret | undefined;
  return {
    read: async () => entry,
    async write(secret) {
      entry = secret;
    },
    async remove() {
      entry = undefined;
    },
  };
}

export const credentialStore = createStore<Credentials>();
export const formerClientStore = createStore<FormerClient>();
