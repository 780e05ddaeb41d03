import { call } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { credentialStore } from '@/platform/credentials';
import type { EmailCredentials } from '@/state/auth/types';

/** The last e-mail sign-in, with empty texts when there is none. */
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

/** A session ends when its password or address was changed elsewhere. The form would fill in the old ones and then call them wrong. */
export const forgetCredentials = (email: string | undefined) =>
  updateCredentials(email, { email: '', password: '' });

/** Changes what is saved of the account with this address, so that the sign-in form doesn't fill in what was. */
export async function updateCredentials(
  email: string | undefined,
  change: Partial<EmailCredentials>,
): Promise<void> {
  try {
    const saved = await credentialStore.read();
    // The provider keeps addresses in small letters.
    if (!saved || saved.email.toLowerCase() !== email?.toLowerCase()) return;
    await credentialStore.write({ ...saved, ...change });
  } catch (error) {
    workerLog.error('updateCredentials error:', error);
  }
}
