import { systemLog } from '@/base/log';
import { retrieveCredentials } from '@/cloud/signedInUser/credentials';
import type { EmailCredentials } from '@/state/auth/types';

/** The last sign-in by e-mail, which stays after a sign-out. */
export async function getDefaultFormValues(): Promise<EmailCredentials> {
  try {
    return await retrieveCredentials();
  } catch (error) {
    systemLog.error('onboarding/signin: error retrieving credentials', error);
    return { email: '', password: '' };
  }
}
