import { graphqlLog } from '@/base/log';
import { wait } from '@/base/wait';
import { isBorrowed, isPendingInvitation, readShares } from '@/devices/management/shares';
import { getStore } from '@/state/access/store';
import type { AuthUser } from '@/state/auth/types';
import { isInternetReachableSelector } from '@/state/network/selectors';

/** Nobody waits longer than this at the door for invitations. The app asks for them again once it is open. */
const LIMIT_MS = 5000;

type Person = Pick<AuthUser, 'user_id' | 'email'>;

interface Shares {
  /** Somebody offers the person an appliance and waits for the answer. */
  isInvited: boolean;
  /** The person uses somebody else's appliance already, of which this phone may not know yet. */
  isGuest: boolean;
  /** The service hasn't answered in time, and may do so yet. */
  isLate?: boolean;
}

const NONE_KNOWN: Shares = { isInvited: false, isGuest: false };

/** What others share with the person, as far as the service says so in time. */
export async function askForShares(person: Person): Promise<Shares> {
  if (isInternetReachableSelector(getStore().getState()) === false) return NONE_KNOWN;
  try {
    const answer = await Promise.race([readShares(), wait(LIMIT_MS)]);
    if (!answer) return { ...NONE_KNOWN, isLate: true };
    return {
      isInvited: answer.shares.some((share) => isPendingInvitation(share, person, Date.now())),
      isGuest: answer.shares.some((share) => isBorrowed(share, person)),
    };
  } catch (error) {
    graphqlLog.error('GetSharedDevices:', error);
    return NONE_KNOWN;
  }
}
