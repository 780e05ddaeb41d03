import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import type { NoNull } from '@/cloud/graphql/useNoNull';

/** A share as views read it. */
export type Share = NoNull<SharedDevice>;

type Term = Partial<Pick<SharedDevice, 'status' | 'expired_at'>>;

/** Whether a share that waits for an answer still gets one. Without an end it has run out. */
export const isInTime = ({ expired_at }: Term, now: number): boolean => Date.parse(expired_at ?? '') > now;

export const isPendingShare = (share: Term, now: number): boolean =>
  share.status === SharedDeviceStatus.Pending && isInTime(share, now);

/** Whether a share counts: it was accepted, or still can be. */
export const isLiveShare = (share: Term, now: number): boolean =>
  share.status === SharedDeviceStatus.Accepted || isPendingShare(share, now);

interface OtherParty {
  userId: string | undefined;
  email: string | undefined;
  /** What they are called; their address where no name is known, as of somebody without an account. */
  name: string | undefined;
}

/** The other person of a share, be it the appliance's owner or its guest. */
export function getOtherParty(share: Share | undefined, userId: string | undefined): OtherParty {
  if (!share) return { userId: undefined, email: undefined, name: undefined };
  const isAccepter = share.accepter_id === userId;
  const email = isAccepter ? share.requester_email : share.accepter_email;
  const person = isAccepter ? share.requester : share.accepter;
  const username = (isAccepter ? share.requester_profile : share.accepter_profile)?.username;
  const fullName = [person?.first_name, person?.last_name].filter(Boolean).join(' ');
  const id = isAccepter ? share.requester_id : share.accepter_id;
  return { userId: id, email, name: username || fullName || email };
}
