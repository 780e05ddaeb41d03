import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { isInTime } from '@/devices/sharing/shareRecord';

type Share = Partial<Pick<SharedDevice, 'expired_at' | 'owner_id' | 'requester_id'>>;

/** Whether a share waits for an answer that matters to this user. One without an end has run out. */
export function isOpenShare(share: Share, userId: string | undefined, now: number): boolean {
  const isOwnRequest = share.owner_id === userId && share.requester_id === userId;
  return isInTime(share, now) && !isOwnRequest;
}
