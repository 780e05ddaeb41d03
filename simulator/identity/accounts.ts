import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { HttpError } from '../frame/http.ts';

export interface ProviderIdentity {
  providerId: string;
  /** The user's id at the provider. For the provider "password", it is the email address. */
  rawId: string;
  email?: string;
  displayName?: string;
}

export interface Account {
  id: string;
  email?: string;
  emailVerified: boolean;
  displayName?: string;
  photoUrl?: string;
  password?: { salt: string; hash: string };
  /** Ways to sign in, in the order in which they were added. */
  providers: ProviderIdentity[];
  createdAt: number;
  lastLoginAt: number;
  /** Tokens issued before this time are invalid. In seconds, with fractions. */
  validSince: number;
  disabled?: boolean;
  /** Wrong passwords since the last successful sign-in. */
  failures?: { count: number; lastAt: number };
}

const MAX_FAILURES = 5;
const LOCK_MS = 60_000;

export const accountsOf = (cloud: Cloud) => cloud.store.records<Account>('accounts');

export const findByEmail = (cloud: Cloud, email: string) =>
  accountsOf(cloud)
    .all()
    .find((account) => account.email === email);

/** Returns a valid email address in lower case. */
export function checkEmail(email: string | undefined): string {
  if (!email) throw new HttpError(400, 'MISSING_EMAIL');
  if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) throw new HttpError(400, 'INVALID_EMAIL');
  return email.toLowerCase();
}

export function checkFreeEmail(cloud: Cloud, email: string | undefined): string {
  const checked = checkEmail(email);
  if (findByEmail(cloud, checked)) throw new HttpError(400, 'EMAIL_EXISTS');
  return checked;
}

const hash = (password: string, salt: string) => scryptSync(password, salt, 32);

/** Returns the changes that set a new password. */
export function getPasswordChange(account: Partial<Account>, password: string): Partial<Account> {
  if (password.length < 6) {
    throw new HttpError(400, 'WEAK_PASSWORD', 'Password should be at least 6 characters');
  }
  const salt = randomBytes(16).toString('hex');
  const { providers = [], email = '' } = account;
  const isFirst = providers.every(({ providerId }) => providerId !== 'password');
  return {
    password: { salt, hash: hash(password, salt).toString('hex') },
    providers: isFirst ? [...providers, { providerId: 'password', rawId: email }] : providers,
  };
}

export function createAccount(cloud: Cloud, account: Partial<Account>): Account {
  const now = cloud.now();
  const id = account.id ?? randomBytes(21).toString('base64url');
  return accountsOf(cloud).put(id, {
    emailVerified: false,
    providers: [],
    createdAt: now,
    lastLoginAt: now,
    validSince: now / 1000,
    ...account,
    id,
  });
}

export const updateAccount = (cloud: Cloud, account: Account, change: Partial<Account>): Account =>
  accountsOf(cloud).put(account.id, { ...account, ...change });

/** Returns the changes that end all sessions of an account, for example after a new password. */
export const getSessionEndChange = (cloud: Cloud): Partial<Account> => ({
  validSince: cloud.now() / 1000,
});

export function signInWithPassword(cloud: Cloud, email: string, password: string): Account {
  const account = findByEmail(cloud, email);
  if (!account) throw new HttpError(400, 'EMAIL_NOT_FOUND');
  if (account.disabled) throw new HttpError(400, 'USER_DISABLED');

  const now = cloud.now();
  const { count, lastAt } = account.failures ?? { count: 0, lastAt: 0 };
  if (count >= MAX_FAILURES && now < lastAt + LOCK_MS) {
    throw new HttpError(400, 'TOO_MANY_ATTEMPTS_TRY_LATER', 'The account is locked for a moment');
  }
  const stored = account.password;
  if (!stored || !timingSafeEqual(Buffer.from(stored.hash, 'hex'), hash(password, stored.salt))) {
    updateAccount(cloud, account, { failures: { count: count + 1, lastAt: now } });
    throw new HttpError(400, 'INVALID_PASSWORD');
  }
  return updateAccount(cloud, account, { failures: undefined, lastLoginAt: now });
}

interface ProviderSignIn {
  account: Account;
  isNewUser: boolean;
}

/**
 * Signs in with an account of another provider:
 * - If the provider has verified the email address, the sign-in joins an existing account with that address. If the
 *   account's own address was unverified, its earlier sign-ins are removed, because a stranger may have created it.
 * - If the email address belongs to an account, but the provider hasn't verified it, returns undefined.
 */
export function signInWithProvider(
  cloud: Cloud,
  provider: ProviderIdentity,
  emailVerified: boolean,
  mayCreate: boolean,
): ProviderSignIn | undefined {
  const known = findByProvider(cloud, provider);
  if (known) {
    if (known.disabled) throw new HttpError(400, 'USER_DISABLED');
    return { account: updateAccount(cloud, known, { lastLoginAt: cloud.now() }), isNewUser: false };
  }
  if (!mayCreate) throw new HttpError(400, 'USER_NOT_FOUND');

  const { email, displayName } = provider;
  const sameEmail = email && findByEmail(cloud, email);
  if (!sameEmail) {
    const account = createAccount(cloud, { email, displayName, emailVerified, providers: [provider] });
    return { account, isNewUser: true };
  }
  if (!emailVerified) return undefined;
  const before = sameEmail.emailVerified ? sameEmail : { ...sameEmail, password: undefined, providers: [] };
  const account = updateAccount(cloud, before, {
    emailVerified: true,
    lastLoginAt: cloud.now(),
    providers: [...before.providers.filter(({ providerId }) => providerId !== provider.providerId), provider],
  });
  return { account, isNewUser: false };
}

export const findByProvider = (cloud: Cloud, { providerId, rawId }: ProviderIdentity) =>
  accountsOf(cloud)
    .all()
    .find(({ providers }) =>
      providers.some((provider) => provider.providerId === providerId && provider.rawId === rawId),
    );

export const signInMethods = (account: Account) => account.providers.map(({ providerId }) => providerId);
