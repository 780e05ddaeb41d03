import { sagaLog } from '@/base/log';
import { push } from './index';

/** This installation's address for push messages; nothing when the phone can't tell it now. */
export async function getFCMToken(): Promise<string | undefined> {
  try {
    return await push.getToken();
  } catch (error) {
    sagaLog.error('getFCMToken error:', error);
    return undefined;
  }
}
