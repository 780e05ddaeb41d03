import { useMemo, useState } from 'react';
import { GetSharedDevicesDocument } from '@/cloud/graphql/documents/sharing';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { queryHook } from '@/cloud/graphql/hooks';
import { useNoNullQuery } from '@/cloud/graphql/useNoNull';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { isLiveShare, type Share } from './shareRecord';

const useSharedDevices = queryHook(GetSharedDevicesDocument);

/** What can be live. Views that ask for the same read the same answer from the cache. */
const liveStatuses = { status: [SharedDeviceStatus.Accepted, SharedDeviceStatus.Pending] };

const NONE: readonly Share[] = [];

/** The live shares of all appliances that are the user's or shared with them. */
export function useLiveShares() {
  const query = useNoNullQuery(useSharedDevices, {
    variables: liveStatuses,
    freshness: 'currentLater',
  });
  const { data, error, loading } = query;
  const failure = useQueryFailure(query);
  const all = data.sharedDevices?.shared_devices ?? NONE;
  const shares = useMemo(() => all.filter((share) => isLiveShare(share, Date.now())), [all]);
  // Nobody waits for a further try: what is known has to do until it succeeds.
  return { shares, error, isLoading: loading && !failure };
}

/** The live shares of one appliance, and the one of them that is asked for. */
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

/** A share as it was last seen, since a drawer still goes down when its share has left the list. */
export function useLastSharedDevice(deviceId: string, sharedDeviceId?: string) {
  const { sharedDevice } = useSharedDevice(deviceId, sharedDeviceId);
  const [last, setLast] = useState(sharedDevice);
  if (sharedDevice && sharedDevice !== last) setLast(sharedDevice);
  return { share: sharedDevice ?? last ?? undefined, isGone: Boolean(last && !sharedDevice) };
}
