import { sagaLog } from '@/base/log';
import { storage } from '@/platform/keyValue';
import { push } from './index';

/** Storage key of a flag. If it is set, the push token belongs to the previous user and still has to be deleted. */
const PENDING_DELETION_KEY = 'push/isAddressOwed';

/**
 * Marks this installation's push token for deletion. The mark is stored, because the app may be closed before the token
 * is deleted.
 */
export const queueFCMTokenDeletion = (): void => void storage.set(PENDING_DELETION_KEY, true);

/**
 * Deletes this installation's push token. Without a network, the token is deleted later, before the next one is
 * created.
 */
export async function deleteFCMToken(): Promise<void> {
  queueFCMTokenDeletion();
  await push.deleteToken();
  storage.remove(PENDING_DELETION_KEY);
}

/** Returns this installation's push token. Undefined if the phone can't provide it now. */
export async function getFCMToken(): Promise<string | undefined> {
  try {
    // Delete the previous user's token first. Otherwise the next user would get notifications about the previous user's
    // cooks.
    if (storage.getBoolean(PENDING_DELETION_KEY)) await deleteFCMToken();
    return await push.getToken();
  } catch (error) {
    sagaLog.error('getFCMToken error:', error);
    return undefined;
  }
}
