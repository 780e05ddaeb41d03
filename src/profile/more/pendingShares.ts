import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { isBeforeExpiry } from '@/devices/sharing/shareRecord';

type Share = Partial<Pick<SharedDevice, 'expired_at' | 'owner_id' | 'requester_id'>>;

/**
 * Whether an offer to share an appliance is waiting for this user's response. An offer without an expiry date counts as
 * expired.
 */
export function isShareAwaitingResponse(share: Share, userId: string | undefined, now: number): boolean {
  const isOwnRequest = share.owner_id === userId && share.requester_id === userId;
  return isBeforeExpiry(share, now) && !isOwnRequest;
}
