export interface Credentials {
  email: string;
  password: string;
}

/** Where a phone keeps the last e-mail sign-in, encrypted, for the form to fill itself. */
export interface CredentialStore {
  /** Nothing when there is no entry. */
  read(): Promise<Credentials | undefined>;
  /** Replaces the entry. */
  write(credentials: Credentials): Promise<void>;
  remove(): Promise<void>;
}
