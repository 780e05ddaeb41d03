import { call } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { isCompleteList } from '@/cloud/removeNulls';
import { isLiveShare, isPendingShare } from '@/devices/sharing/shareRecord';
import type { AuthUser } from '@/state/auth/types';

type UserIdentity = Pick<AuthUser, 'user_id' | 'email'>;
type Share = Pick<SharedDevice, 'status' | 'expired_at' | 'owner_id' | 'accepter_email'>;

export function isPendingInvitation(share: Share, { user_id, email }: UserIdentity, now: number): boolean {
  return isPendingShare(share, now) && share.owner_id !== user_id && share.accepter_email === email;
}

export const isSharedWithUser = ({ owner_id, status }: Share, { user_id }: UserIdentity): boolean =>
  owner_id !== user_id && status === SharedDeviceStatus.Accepted;

interface ShareList {
  shares: SharedDevice[];
  /**
   * False if the service has more shares than it sent, or if the app couldn't read all of them. Missing shares may then
   * still exist.
   */
  isComplete: boolean;
}

/**
 * Reads all shares from the service, including unanswered ones. Doesn't use the cache, which may be outdated. Throws if
 * the service sends no list.
 */
export async function fetchShares(): Promise<ShareList> {
  const [{ graphqlClient }, { GetSharedDevicesDocument }] = await Promise.all([
    import('@/cloud/graphql/client'),
    import('@/cloud/graphql/documents/sharing'),
  ]);
  let hasGaps = false;
  const checkForGaps = (
    data?: { sharedDevices?: { shared_devices?: SharedDevice[] | null } | null } | null,
  ) => {
    hasGaps = !isCompleteList(data?.sharedDevices?.shared_devices ?? []);
  };
  const { data } = await graphqlClient.query({
    query: GetSharedDevicesDocument,
    variables: { status: [SharedDeviceStatus.Accepted, SharedDeviceStatus.Pending] },
    fetchPolicy: 'network-only',
    // Turn off deduplication. A query that shares the response of another one wouldn't call `onAnswer`.
    context: { onAnswer: checkForGaps, queryDeduplication: false },
  });
  const { shared_devices: shares, has_after } = data?.sharedDevices ?? {};
  if (!shares) throw Errors.App.InvalidResponse;
  return { shares, isComplete: !has_after && !hasGaps };
}

async function revokeShares(deviceId: string | undefined): Promise<void> {
  const [{ shares, isComplete }, { graphqlClient }, { SharedDeviceRemoveDocument }, { changeShare }] =
    await Promise.all([
      fetchShares(),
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
  // If the response was incomplete, end the remaining shares, too. The next response contains them.
  if (!isComplete && live.length > 0) await revokeShares(deviceId);
}

/** Ends all shares of one appliance, or of all appliances. Never throws. */
export function* removeAllSharedDevices(deviceId?: string) {
  try {
    yield* call(revokeShares, deviceId);
    return { error: null };
  } catch (error) {
    workerLog.error('removeAllSharedDevices saga error: ', error);
    return { error };
  }
}
