import { sagaLog } from '@/base/log';
import { storage } from '@/platform/keyValue';
import { push } from './index';

/** Set while the last person's address has yet to be given up. */
const IS_OWED = 'push/isAddressOwed';

/** From now on the address is the last person's. The app may be closed before it can be given up. */
export const oweFCMToken = (): void => void storage.set(IS_OWED, true);

/** Gives up this installation's address for push messages. Without a network that is done before there is a new one. */
export async function giveUpFCMToken(): Promise<void> {
  oweFCMToken();
  await push.forgetToken();
  storage.remove(IS_OWED);
}

/** This installation's address for push messages; nothing when the phone can't tell it now. */
export async function getFCMToken(): Promise<string | undefined> {
  try {
    // The cloud would tell the next person of the last one's cooks.
    if (storage.getBoolean(IS_OWED)) await giveUpFCMToken();
    return await push.getToken();
  } catch (error) {
    sagaLog.error('getFCMToken error:', error);
    return undefined;
  }
}
