import { call } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { isLiveShare, isPendingShare } from '@/devices/sharing/shareRecord';
import type { AuthUser } from '@/state/auth/types';

type Person = Pick<AuthUser, 'user_id' | 'email'>;
type Share = Pick<SharedDevice, 'status' | 'expired_at' | 'owner_id' | 'accepter_email'>;

/** Whether somebody offers the person an appliance and waits for the answer. */
export function isPendingInvitation(share: Share, { user_id, email }: Person, now: number): boolean {
  return isPendingShare(share, now) && share.owner_id !== user_id && share.accepter_email === email;
}

/** Who shares which appliance with whom, also where an answer is still awaited. The cache may not know of the latest. */
export async function readShares() {
  const [{ graphqlClient }, { GetSharedDevicesDocument }] = await Promise.all([
    import('@/cloud/graphql/client'),
    import('@/cloud/graphql/documents/sharing'),
  ]);
  const { data } = await graphqlClient.query({
    query: GetSharedDevicesDocument,
    variables: { status: [SharedDeviceStatus.Accepted, SharedDeviceStatus.Pending] },
    fetchPolicy: 'network-only',
  });
  return data?.sharedDevices?.shared_devices ?? [];
}

async function revokeShares(deviceId: string | undefined): Promise<void> {
  const [shares, { graphqlClient }, { SharedDeviceRemoveDocument }, { changeShare }] = await Promise.all([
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
