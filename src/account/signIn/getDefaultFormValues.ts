import { systemLog } from '@/base/log';
import { retrieveCredentials } from '@/cloud/signedInUser/credentials';
import type { EmailCredentials } from '@/state/auth/types';

/** Returns the address and password of the last sign-in by email. Empty if none is stored. */
export async function getDefaultFormValues(): Promise<EmailCredentials> {
  try {
    return await retrieveCredentials();
  } catch (error) {
    systemLog.error('onboarding/signin: error retrieving credentials', error);
    return { email: '', password: '' };
  }
}
