import { useMemo, useState } from 'react';
import { GetSharedDevicesDocument } from '@/cloud/graphql/documents/sharing';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { createQueryHook } from '@/cloud/graphql/hooks';
import { useNoNullQuery } from '@/cloud/graphql/useNoNull';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { isLiveShare, type Share } from './shareRecord';

const useSharedDevices = createQueryHook(GetSharedDevicesDocument);

/**
 * Variables of the query for active shares. All views use this object, so that they share one response in the cache.
 */
const liveStatuses = { status: [SharedDeviceStatus.Accepted, SharedDeviceStatus.Pending] };

const NONE: readonly Share[] = [];

/** Returns the active shares of all appliances that the user owns or has access to. */
export function useLiveShares() {
  const query = useNoNullQuery(useSharedDevices, {
    variables: liveStatuses,
    freshness: 'currentLater',
  });
  const { data, error, loading } = query;
  const failure = useQueryFailure(query);
  const all = data.sharedDevices?.shared_devices ?? NONE;
  const shares = useMemo(() => all.filter((share) => isLiveShare(share, Date.now())), [all]);
  // Stop showing the list as loading after a failure. The views then show what is known, and don't wait for the next
  // attempt.
  return { shares, error, isLoading: loading && !failure };
}

/** Returns the active shares of one appliance, and the one with the given id. */
export function useSharedDevice(deviceId: string, sharedDeviceId?: string) {
  const { shares, error, isLoading } = useLiveShares();
  const sharedDevices = useMemo(
    () => shares.filter(({ device_id }) => device_id === deviceId),
    [shares, deviceId],
  );
  const sharedDevice =
    sharedDeviceId === undefined
      ? null
      : sharedDevices.find(({ shared_device_id }) => shared_device_id === sharedDeviceId);
  return { sharedDevices, sharedDevice, error, isLoading };
}

/**
 * Returns the last known state of a share, and whether it has ended. A drawer is still visible for a moment after its
 * share has left the list.
 */
export function useLastSharedDevice(deviceId: string, sharedDeviceId?: string) {
  const { sharedDevice } = useSharedDevice(deviceId, sharedDeviceId);
  const [last, setLast] = useState(sharedDevice);
  if (sharedDevice && sharedDevice !== last) setLast(sharedDevice);
  return { share: sharedDevice ?? last ?? undefined, isGone: Boolean(last && !sharedDevice) };
}
