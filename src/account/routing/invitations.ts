import { graphqlLog } from '@/base/log';
import { wait } from '@/base/wait';
import { fetchShares, isPendingInvitation, isSharedWithUser } from '@/devices/management/shares';
import { getStore } from '@/state/access/store';
import type { AuthUser } from '@/state/auth/types';
import { isInternetReachableSelector } from '@/state/network/selectors';

/**
 * Maximum time that a sign-in waits for invitations. If they arrive later, the app requests them again once it is open.
 */
const LIMIT_MS = 5000;

type InvitedUser = Pick<AuthUser, 'user_id' | 'email'>;

interface InvitationSummary {
  /** Whether the user has an unanswered invitation to use an appliance. */
  isInvited: boolean;
  /** Whether the user already uses another user's appliance. This phone may not have loaded it yet. */
  isGuest: boolean;
  /** Whether the service hasn't answered in time. The app then requests the invitations again later. */
  hasTimedOut?: boolean;
}

const NO_INVITATIONS: InvitationSummary = { isInvited: false, isGuest: false };

/**
 * Returns whether the user has an unanswered invitation, and whether other users already share an appliance with them.
 * Both are false if the service doesn't answer in time.
 */
export async function fetchInvitationSummary(user: InvitedUser): Promise<InvitationSummary> {
  if (isInternetReachableSelector(getStore().getState()) === false) return NO_INVITATIONS;
  try {
    const answer = await Promise.race([fetchShares(), wait(LIMIT_MS)]);
    if (!answer) return { ...NO_INVITATIONS, hasTimedOut: true };
    return {
      isInvited: answer.shares.some((share) => isPendingInvitation(share, user, Date.now())),
      isGuest: answer.shares.some((share) => isSharedWithUser(share, user)),
    };
  } catch (error) {
    graphqlLog.error('GetSharedDevices:', error);
    return NO_INVITATIONS;
  }
}
