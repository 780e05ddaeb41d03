export interface Credentials {
  email: string;
  password: string;
}

/**
 * The client id and token of the user who was last signed in on this phone. With them, the cloud can be notified of the
 * sign-out until the token expires.
 */
export interface FormerClient {
  clientId: string;
  accessToken: string;
}

/** Encrypted storage for a secret. */
export interface SecretStore<Secret> {
  /** Returns undefined if there is no entry. */
  read(): Promise<Secret | undefined>;
  write(secret: Secret): Promise<void>;
  remove(): Promise<void>;
}

export interface CredentialStore extends SecretStore<Credentials> {
  /**
   * Called when the user signs out. Phones keep the password, because only their owner can unlock them. Browsers delete
   * it, because the next user could otherwise sign in with one press.
   */
  deletePassword(): Promise<void>;
}
