import { readShares } from '@/account/shares';
import { graphqlLog } from '@/base/log';
import { wait } from '@/base/wait';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { getStore } from '@/state/access/store';
import type { AuthUser } from '@/state/auth/types';
import { isInternetReachableSelector } from '@/state/network/selectors';

/** Nobody waits longer than this at the door for invitations. The app asks for them again once it is open. */
const LIMIT_MS = 5000;

type Person = Pick<AuthUser, 'user_id' | 'email'>;
type Share = Pick<SharedDevice, 'status' | 'expired_at' | 'owner_id' | 'accepter_email'>;

/** Whether somebody offers the person an appliance and waits for the answer. */
export function isPendingInvitation(share: Share, { user_id, email }: Person, now: number): boolean {
  return (
    share.status === 'PENDING' &&
    new Date(share.expired_at ?? 0).getTime() > now &&
    share.owner_id !== user_id &&
    share.accepter_email === email
  );
}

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
