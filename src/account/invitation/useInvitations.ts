import { useEffect, useEffectEvent, useState } from 'react';
import { GetSharedDevicesDocument } from '@/cloud/graphql/documents/sharing';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useQuery } from '@/cloud/graphql/hooks';
import { isPendingInvitation } from '@/devices/management/shares';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { userSelector } from '@/state/auth/selectors';

/** So long at least the page is seen to load. */
const LOADING_MS = 2000;

interface Options {
  /** Of the invitation that is read. */
  index: number;
  onNone: () => void;
}

/**
 * The appliances that others offer the user, in the order in which they came while the screen is open: an answered invitation
 * leaves the query's result, and the next one must not move up into its place.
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
  const [answer, setAnswer] = useState<typeof data>();
  const list = useEffectEvent((latest: NonNullable<typeof data>) => {
    // With what is new in it: the page is left as soon as its last invitation is over.
    setAnswer(latest);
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

  // The sync of shared appliances doesn't bring up the same ones again. One that has come since is asked about, or comes again.
  const shownCount = Math.max(countAtFirst, index + 1);
  useEffect(() => {
    const ids = invitations?.slice(0, shownCount).map(({ shared_device_id }) => shared_device_id ?? '');
    if (ids) setDisplayedPendingSharedDeviceIds(ids);
  }, [invitations, shownCount, setDisplayedPendingSharedDeviceIds]);

  const isAnswered = Boolean(invitations?.length);
  useEffect(() => {
    if (!isAnswered) return;
    const timer = setTimeout(() => setLoading(false), LOADING_MS);
    return () => clearTimeout(timer);
  }, [isAnswered]);

  const { shared_devices: latest, has_after } = answer?.sharedDevices ?? {};
  /** Somebody has answered it on another phone, or it was taken back. */
  const isOver = ({ shared_device_id }: SharedDevice) => {
    const share = latest?.find((one) => one.shared_device_id === shared_device_id);
    return share ? share.status !== SharedDeviceStatus.Pending : Boolean(latest) && !has_after;
  };
  return { invitations: invitations ?? [], isLoading, isOver };
}
