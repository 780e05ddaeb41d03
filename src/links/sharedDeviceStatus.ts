import { systemLog } from '@/base/log';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { isBeforeExpiry } from '@/devices/sharing/shareRecord';

export async function fetchSharedDevice(sharedDeviceId: string): Promise<SharedDevice | null | undefined> {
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

/**
 * Returns the status of a shared appliance. `isValid` tells whether the user can still accept or decline the share.
 * `isRequested` tells whether another user requests access to the user's own appliance.
 */
export function getShareStatus(share: SharedDevice, userId: string | undefined) {
  const { status, device_id, accepter_id, owner_id } = share;
  return {
    currentStatus: status,
    deviceId: device_id,
    isValid: isBeforeExpiry(share, Date.now()) && userId === accepter_id,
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
    const share = await fetchSharedDevice(sharedDeviceId);
    if (!share) return undefined;
    return getShareStatus(share, userId);
  } catch (error) {
    systemLog.error('getSharedDeviceStatus error', error);
    return undefined;
  }
}
