import type { CredentialStore, Credentials } from './types';

/** A page has no safe place for a password, so it is known until the page closes. */
let entry: Credentials | undefined;

export const credentialStore: CredentialStore = {
  read: async () => entry,
  async write(credentials) {
    entry = credentials;
  },
  async remove() {
    entry = undefined;
  },
};
