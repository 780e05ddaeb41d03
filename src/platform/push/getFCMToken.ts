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

let runningDeletion: Promise<void> | undefined;

/**
 * Deletes this installation's push token if it is marked for deletion. Without a network, the token is deleted later,
 * before the next one is created.
 */
export async function deleteFCMToken(): Promise<void> {
  if (!storage.getBoolean(PENDING_DELETION_KEY)) return;
  // Share a running deletion. A second one could delete the next user's token.
  runningDeletion ??= push
    .deleteToken()
    .then(() => storage.remove(PENDING_DELETION_KEY))
    .finally(() => {
      runningDeletion = undefined;
    });
  await runningDeletion;
}

/** Returns this installation's push token. Undefined if the phone can't provide it now. */
export async function getFCMToken(): Promise<string | undefined> {
  try {
    // Delete the previous user's token first. Otherwise the next user would get notifications about the previous user's
    // cooks.
    await deleteFCMToken();
    return await push.getToken();
  } catch (error) {
    sagaLog.error('getFCMToken error:', error);
    return undefined;
  }
}
