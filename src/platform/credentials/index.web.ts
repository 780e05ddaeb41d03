import type { CredentialStore } from './types';

/** A page has no safe place for a password; the browser's own password manager fills the form. */
export const credentialStore: CredentialStore = {
  read: async () => undefined,
  write: async () => undefined,
};
