import { useEffect, useEffectEvent, useState } from 'react';
import { GetSharedDevicesDocument } from '@/cloud/graphql/documents/sharing';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useQuery } from '@/cloud/graphql/hooks';
import { isPendingInvitation } from '@/devices/management/shares';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { userSelector } from '@/state/auth/selectors';

/** Minimum time in ms for which the page shows its placeholder. */
const LOADING_MS = 2000;

interface Options {
  /** Index of the invitation that is shown. */
  index: number;
  onNone: () => void;
}

/**
 * Returns the invitations that the user has received, in the order of their arrival while the screen is open. Answered
 * invitations stay in this list, although the query no longer returns them: otherwise the next one would take their
 * index.
 */
export function useInvitations({ index, onNone }: Options) {
  const { setDisplayedPendingSharedDeviceIds } = useSliceActions('Device');
  const [invitations, setInvitations] = useState<readonly SharedDevice[]>();
  const [countAtFirst, setCountAtFirst] = useState(0);
  const [isLoading, setLoading] = useState(true);

  const { data } = useQuery(GetSharedDevicesDocument, {
    variables: { status: [SharedDeviceStatus.Pending] },
    freshness: 'new',
    onError: () => !invitations && onNone(),
  });
  const [response, setResponse] = useState<typeof data>();
  const list = useEffectEvent((latest: NonNullable<typeof data>) => {
    // Store the response at the same time as the list. Otherwise the screen might close because its last invitation is
    // over, although a new one has arrived.
    setResponse(latest);
    const shares = latest.sharedDevices?.shared_devices ?? [];
    const user = userSelector(getStore().getState());
    const known = invitations ?? [];
    const added = shares.filter(
      (share) =>
        isPendingInvitation(share, user, Date.now()) &&
        !known.some(({ shared_device_id }) => shared_device_id === share.shared_device_id),
    );
    if (invitations && added.length === 0) return;
    const all = [...known, ...added];
    setInvitations(all);
    if (!invitations) setCountAtFirst(all.length);
    if (all.length === 0) onNone();
  });
  useEffect(() => {
    if (data) list(data);
  }, [data]);

  // Number of invitations that count as shown. The sync of shared appliances doesn't open these again. An invitation
  // that has arrived on this screen counts only once the user has reached it.
  const shownCount = Math.max(countAtFirst, index + 1);
  useEffect(() => {
    const ids = invitations?.slice(0, shownCount).map(({ shared_device_id }) => shared_device_id ?? '');
    if (ids) setDisplayedPendingSharedDeviceIds(ids);
  }, [invitations, shownCount, setDisplayedPendingSharedDeviceIds]);

  const hasInvitations = Boolean(invitations?.length);
  useEffect(() => {
    if (!hasInvitations) return;
    const timer = setTimeout(() => setLoading(false), LOADING_MS);
    return () => clearTimeout(timer);
  }, [hasInvitations]);

  const { shared_devices: latest, has_after } = response?.sharedDevices ?? {};
  /** Whether the invitation was answered on another phone or withdrawn. */
  const isOver = ({ shared_device_id }: SharedDevice) => {
    const share = latest?.find((one) => one.shared_device_id === shared_device_id);
    return share ? share.status !== SharedDeviceStatus.Pending : Boolean(latest) && !has_after;
  };
  return { invitations: invitations ?? [], isLoading, isOver };
}
