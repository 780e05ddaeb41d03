import { call } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { credentialStore } from '@/platform/credentials';
import type { EmailCredentials } from '@/state/auth/types';

/** Returns the address and password of the last email sign-in. Both are empty if there was none. */
export async function retrieveCredentials(): Promise<EmailCredentials> {
  const { email = '', password = '' } = (await credentialStore.read()) ?? {};
  return { email, password };
}

export function* saveCredentials({ email, password }: EmailCredentials) {
  try {
    yield* call(credentialStore.write, { email, password });
  } catch (error) {
    workerLog.error('saveCredentials error:', error);
  }
}

/**
 * Removes an account's saved address and password. Needed if a session ended because they were changed elsewhere.
 * Otherwise the sign-in form would fill in the old ones.
 */
export const forgetCredentials = (email: string | undefined) =>
  updateCredentials(email, { email: '', password: '' });

/**
 * Changes the saved credentials of the account with this address, so that the sign-in form doesn't fill in old ones.
 */
export async function updateCredentials(
  email: string | undefined,
  change: Partial<EmailCredentials>,
): Promise<void> {
  try {
    const saved = await credentialStore.read();
    // Ignore upper and lower case, because the identity provider stores addresses in lower case.
    if (!saved || saved.email.toLowerCase() !== email?.toLowerCase()) return;
    await credentialStore.write({ ...saved, ...change });
  } catch (error) {
    workerLog.error('updateCredentials error:', error);
  }
}
