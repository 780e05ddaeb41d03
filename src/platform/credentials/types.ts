export interface Credentials {
  email: string;
  password: string;
}

/** By which the cloud knew this phone while the last person was signed in, and can still be told of it until the token expires. */
export interface FormerClient {
  clientId: string;
  accessToken: string;
}

/** Where a phone keeps a secret, encrypted. */
export interface SecretStore<Secret> {
  /** Nothing when there is no entry. */
  read(): Promise<Secret | undefined>;
  /** Replaces the entry. */
  write(secret: Secret): Promise<void>;
  remove(): Promise<void>;
}

export interface CredentialStore extends SecretStore<Credentials> {
  /** At a sign-out. A phone, which its owner unlocks, keeps the password; the next person at a browser would be one press from the account. */
  forgetPassword(): Promise<void>;
}
