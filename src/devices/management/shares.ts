import { call } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { isWhole } from '@/cloud/soundLists';
import { isLiveShare, isPendingShare } from '@/devices/sharing/shareRecord';
import type { AuthUser } from '@/state/auth/types';

type Person = Pick<AuthUser, 'user_id' | 'email'>;
type Share = Pick<SharedDevice, 'status' | 'expired_at' | 'owner_id' | 'accepter_email'>;

/** Whether somebody offers the person an appliance and waits for the answer. */
export function isPendingInvitation(share: Share, { user_id, email }: Person, now: number): boolean {
  return isPendingShare(share, now) && share.owner_id !== user_id && share.accepter_email === email;
}

/** Whether the person uses an appliance of somebody else. */
export const isBorrowed = ({ owner_id, status }: Share, { user_id }: Person): boolean =>
  owner_id !== user_id && status === SharedDeviceStatus.Accepted;

interface ShareList {
  shares: SharedDevice[];
  /** Else there are more than the service has told or the app could read, and one that isn't among them may well be there. */
  isComplete: boolean;
}

/**
 * Which people share which appliances, also where an answer is still awaited. The cache may not know of the latest. Throws
 * where the service doesn't say: that is no empty list.
 */
export async function readShares(): Promise<ShareList> {
  const [{ graphqlClient }, { GetSharedDevicesDocument }] = await Promise.all([
    import('@/cloud/graphql/client'),
    import('@/cloud/graphql/documents/sharing'),
  ]);
  let hasGaps = false;
  const onAnswer = (data?: { sharedDevices?: { shared_devices?: SharedDevice[] | null } | null } | null) => {
    hasGaps = !isWhole(data?.sharedDevices?.shared_devices ?? []);
  };
  const { data } = await graphqlClient.query({
    query: GetSharedDevicesDocument,
    variables: { status: [SharedDeviceStatus.Accepted, SharedDeviceStatus.Pending] },
    fetchPolicy: 'network-only',
    // A query that shares another's answer would never call `onAnswer`.
    context: { onAnswer, queryDeduplication: false },
  });
  const { shared_devices: shares, has_after } = data?.sharedDevices ?? {};
  if (!shares) throw Errors.App.InvalidResponse;
  return { shares, isComplete: !has_after && !hasGaps };
}

async function revokeShares(deviceId: string | undefined): Promise<void> {
  const [{ shares, isComplete }, { graphqlClient }, { SharedDeviceRemoveDocument }, { changeShare }] =
    await Promise.all([
      readShares(),
      import('@/cloud/graphql/client'),
      import('@/cloud/graphql/documents/sharing'),
      import('@/devices/sharing/changeShare'),
    ]);
  const live = shares.filter(
    (share) => (!deviceId || share.device_id === deviceId) && isLiveShare(share, Date.now()),
  );
  await Promise.all(
    live.map(({ shared_device_id }) =>
      changeShare(graphqlClient, SharedDeviceRemoveDocument, { shared_device_id }),
    ),
  );
  // The next ones move up.
  if (!isComplete && live.length > 0) await revokeShares(deviceId);
}

/** Ends every share of one appliance, or of all; never throws. */
export function* removeAllSharedDevices(deviceId?: string) {
  try {
    yield* call(revokeShares, deviceId);
    return { error: null };
  } catch (error) {
    workerLog.error('removeAllSharedDevices saga error: ', error);
    return { error };
  }
}
