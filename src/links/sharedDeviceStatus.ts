import { systemLog } from '@/base/log';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { isInTime } from '@/devices/sharing/shareRecord';

/** An appliance's share as the service knows it now. */
export async function readSharedDevice(sharedDeviceId: string): Promise<SharedDevice | null | undefined> {
  const [{ graphqlClient }, { GetSharedDeviceDocument }] = await Promise.all([
    import('@/cloud/graphql/client'),
    import('@/cloud/graphql/documents/sharing'),
  ]);
  const { data } = await graphqlClient.query({
    query: GetSharedDeviceDocument,
    variables: { shared_device_id: sharedDeviceId },
    fetchPolicy: 'network-only',
  });
  return data?.sharedDevice;
}

/** Whether the user can still answer a share, and whether it is somebody's wish to use the user's own appliance. */
export function describeShare(share: SharedDevice, userId: string | undefined) {
  const { status, device_id, accepter_id, owner_id } = share;
  return {
    currentStatus: status,
    deviceId: device_id,
    isValid: isInTime(share, Date.now()) && userId === accepter_id,
    isRequested: accepter_id === owner_id,
  };
}

export async function getSharedDeviceStatus({
  sharedDeviceId,
  userId,
}: {
  sharedDeviceId: string | undefined;
  userId: string;
}) {
  if (!sharedDeviceId) return undefined;
  try {
    const share = await readSharedDevice(sharedDeviceId);
    if (!share) return undefined;
    return describeShare(share, userId);
  } catch (error) {
    systemLog.error('getSharedDeviceStatus error', error);
    return undefined;
  }
}
