import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import type { NoNull } from '@/cloud/graphql/useNoNull';

/** Record of an appliance that is shared with one user, without null values. */
export type Share = NoNull<SharedDevice>;

type Term = Partial<Pick<SharedDevice, 'status' | 'expired_at'>>;

/** Whether an invitation or request can still be answered. Without an end date it counts as expired. */
export const isBeforeExpiry = ({ expired_at }: Term, now: number): boolean =>
  Date.parse(expired_at ?? '') > now;

export const isPendingShare = (share: Term, now: number): boolean =>
  share.status === SharedDeviceStatus.Pending && isBeforeExpiry(share, now);

/** Whether a share is active: it was accepted, or can still be accepted. */
export const isLiveShare = (share: Term, now: number): boolean =>
  share.status === SharedDeviceStatus.Accepted || isPendingShare(share, now);

interface OtherParty {
  userId: string | undefined;
  email: string | undefined;
  /** Name of the user. If it isn't known, for example because the user has no account yet, the email address. */
  name: string | undefined;
}

/** Returns the other user of a share: either the appliance's owner or the guest. */
export function getOtherParty(share: Share | undefined, userId: string | undefined): OtherParty {
  if (!share) return { userId: undefined, email: undefined, name: undefined };
  const isAccepter = share.accepter_id === userId;
  const email = isAccepter ? share.requester_email : share.accepter_email;
  const otherUser = isAccepter ? share.requester : share.accepter;
  const username = (isAccepter ? share.requester_profile : share.accepter_profile)?.username;
  const fullName = [otherUser?.first_name, otherUser?.last_name].filter(Boolean).join(' ');
  const id = isAccepter ? share.requester_id : share.accepter_id;
  return { userId: id, email, name: username || fullName || email };
}
