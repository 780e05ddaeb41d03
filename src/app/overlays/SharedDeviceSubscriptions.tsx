/*
 * Queries the accepted and pending shares, keeps those of other owners that pass `isLiveShare`,
 * and mounts one child for each. Each child subscribes to the removal of its own share. An event
 * removes the appliance from the Device slice if the state says it was reached through that share,
 * then loads the list again, so that the child of the ended share unmounts and its subscription
 * closes.
 */
import { memo, useMemo } from 'react';
import { useStore } from 'react-redux';
import { GetSharedDevicesDocument } from '@/cloud/graphql/documents/sharing';
import { OnSharedDeviceRemovedDocument } from '@/cloud/graphql/documents/sharingEvents';
import type { SharedDevice as Share } from '@/cloud/graphql/documents/sharingTypes';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useQuery, useSubscription } from '@/cloud/graphql/hooks';
import { refetchSharedDevices } from '@/cloud/graphql/refetchSharedDevices';
import { isLiveShare } from '@/devices/sharing/shareRecord';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { sharedDeviceIdSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';

/**
 * Created once, outside the component, so that each render passes the same object to the query.
 */
const variables = { status: [SharedDeviceStatus.Accepted, SharedDeviceStatus.Pending] };

/** Removes an appliance from the app when its owner stops sharing it. Renders nothing. */
export default function SharedDeviceSubscriptions() {
  const userId = useAppSelector(userIdSelector);
  const { data } = useQuery(GetSharedDevicesDocument, { variables, freshness: 'current' });
  const shares = data?.sharedDevices?.shared_devices;
  const borrowed = useMemo(
    () => shares?.filter((share) => share.owner_id !== userId && isLiveShare(share, Date.now())),
    [shares, userId],
  );
  return borrowed?.map((share) => <SharedDevice key={share.shared_device_id ?? ''} share={share as Share} />);
}

const SharedDevice = memo(function SharedDevice({ share }: { share: Share }) {
  const { shared_device_id, device_id: deviceId } = share;
  const { getState } = useStore<RootState>();
  const { removeDevice } = useSliceActions('Device');
  useSubscription(OnSharedDeviceRemovedDocument, {
    variables: { shared_device_id },
    skip: !shared_device_id,
    fetchPolicy: 'network-only',
    ignoreResults: true,
    // The state is read through `getState` when the event arrives, so the check uses the current
    // share of the appliance without rendering again for each change of the device.
    onData({ client }) {
      // Keep the appliance if the user has it through another invitation.
      const isThisShare = sharedDeviceIdSelector(getState(), { deviceId }) === shared_device_id;
      if (isThisShare) removeDevice({ deviceId });
      refetchSharedDevices(client);
    },
  });
  return null;
});
