import type { Cloud } from '../cloud.ts';
import type { Account } from '../identity/accounts.ts';

/** A user in the maker's services. */
interface UserRecord {
  user_id: string;
  email: string;
  email_verified: boolean;
  display_name?: string;
  first_name?: string;
  last_name?: string;
  created_at: string;
}

export const usersOf = (cloud: Cloud) => cloud.store.records<UserRecord>('users');

/**
 * Returns the record of an account, and creates it at the first sign-in. The email address and whether it is verified
 * always come from the account.
 */
export function getOrCreateUserRecord(cloud: Cloud, account: Account): UserRecord {
  const stored = usersOf(cloud).get(account.id);
  const [last_name, first_name] = account.displayName?.split(', ') ?? [];
  const record = stored ?? {
    user_id: account.id,
    display_name: account.displayName,
    first_name,
    last_name,
    created_at: new Date(cloud.now()).toISOString(),
  };
  const { email = '', emailVerified: email_verified } = account;
  return usersOf(cloud).put(account.id, { ...record, email, email_verified });
}
