import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { Refusal } from '../frame/http.ts';

export interface Provider {
  providerId: string;
  /** The user's id at another provider; the address where the account has a password. */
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
  /** Its ways of signing in, in the order in which they came. */
  providers: Provider[];
  createdAt: number;
  lastLoginAt: number;
  /** In seconds and their fractions. Tokens issued before count no more. */
  validSince: number;
  disabled?: boolean;
  /** Wrong passwords since the last right one. */
  failures?: { count: number; lastAt: number };
}

const MAX_FAILURES = 5;
const LOCK_MS = 60_000;

export const accountsOf = (cloud: Cloud) => cloud.store.records<Account>('accounts');

export const findByEmail = (cloud: Cloud, email: string) =>
  accountsOf(cloud)
    .all()
    .find((account) => account.email === email);

/** The address as accounts keep it. */
export function checkEmail(email: string | undefined): string {
  if (!email) throw new Refusal(400, 'MISSING_EMAIL');
  if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) throw new Refusal(400, 'INVALID_EMAIL');
  return email.toLowerCase();
}

export function checkFreeEmail(cloud: Cloud, email: string | undefined): string {
  const checked = checkEmail(email);
  if (findByEmail(cloud, checked)) throw new Refusal(400, 'EMAIL_EXISTS');
  return checked;
}

const hash = (password: string, salt: string) => scryptSync(password, salt, 32);

/** The change that gives an account this password. */
export function newPassword(account: Partial<Account>, password: string): Partial<Account> {
  if (password.length < 6) {
    throw new Refusal(400, 'WEAK_PASSWORD', 'Password should be at least 6 characters');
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

/** Ends every session of the account, as a changed address or password does. */
export const endSessions = (cloud: Cloud): Partial<Account> => ({
  validSince: cloud.now() / 1000,
});

export function signInWithPassword(cloud: Cloud, email: string, password: string): Account {
  const account = findByEmail(cloud, email);
  if (!account) throw new Refusal(400, 'EMAIL_NOT_FOUND');
  if (account.disabled) throw new Refusal(400, 'USER_DISABLED');

  const now = cloud.now();
  const { count, lastAt } = account.failures ?? { count: 0, lastAt: 0 };
  if (count >= MAX_FAILURES && now < lastAt + LOCK_MS) {
    throw new Refusal(400, 'TOO_MANY_ATTEMPTS_TRY_LATER', 'The account is locked for a moment');
  }
  const stored = account.password;
  if (!stored || !timingSafeEqual(Buffer.from(stored.hash, 'hex'), hash(password, stored.salt))) {
    updateAccount(cloud, account, { failures: { count: count + 1, lastAt: now } });
    throw new Refusal(400, 'INVALID_PASSWORD');
  }
  return updateAccount(cloud, account, { failures: undefined, lastLoginAt: now });
}

interface ProviderSignIn {
  account: Account;
  isNewUser: boolean;
}

/**
 * Signs in with another provider's account. One that proves an address joins the account of that address; what an
 * unproven account had before falls away, since a stranger may have made it. Answers nothing when the address is
 * taken but not proven.
 */
export function signInWithProvider(
  cloud: Cloud,
  provider: Provider,
  emailVerified: boolean,
  mayCreate: boolean,
): ProviderSignIn | undefined {
  const known = findByProvider(cloud, provider);
  if (known) {
    if (known.disabled) throw new Refusal(400, 'USER_DISABLED');
    return { account: updateAccount(cloud, known, { lastLoginAt: cloud.now() }), isNewUser: false };
  }
  if (!mayCreate) throw new Refusal(400, 'USER_NOT_FOUND');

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

export const findByProvider = (cloud: Cloud, { providerId, rawId }: Provider) =>
  accountsOf(cloud)
    .all()
    .find(({ providers }) =>
      providers.some((provider) => provider.providerId === providerId && provider.rawId === rawId),
    );

export const signInMethods = (account: Account) => account.providers.map(({ providerId }) => providerId);
