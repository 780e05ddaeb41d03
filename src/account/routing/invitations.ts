import { graphqlLog } from '@/base/log';
import { wait } from '@/base/wait';
import { isPendingInvitation, readShares } from '@/devices/management/shares';
import { getStore } from '@/state/access/store';
import type { AuthUser } from '@/state/auth/types';
import { isInternetReachableSelector } from '@/state/network/selectors';

/** Nobody waits longer than this at the door for invitations. The app asks for them again once it is open. */
const LIMIT_MS = 5000;

type Person = Pick<AuthUser, 'user_id' | 'email'>;

/** Asks the service. Without an answer there is no invitation. */
export async function hasPendingInvitation(person: Person): Promise<boolean> {
  if (isInternetReachableSelector(getStore().getState()) === false) return false;
  try {
    const shares = await Promise.race([readShares(), wait(LIMIT_MS)]);
    if (!shares) throw new Error('No answer in time');
    return shares.some((share) => isPendingInvitation(share, person, Date.now()));
  } catch (error) {
    graphqlLog.error('GetSharedDevices:', error);
    return false;
  }
}
