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
