/*
 * Loads the shares of one appliance, refetches them when a new request for it arrives, and picks
 * the screen or drawer that a press opens.
 */
import { systemLog } from '@/base/log';
import { OnDeviceRequestCreatedDocument } from '@/cloud/graphql/documents/sharingEvents';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useSubscription } from '@/cloud/graphql/hooks';
import { refetchSharedDevices } from '@/cloud/graphql/refetchSharedDevices';
import { DEVICE_SHARING_LIMIT } from '@/devices/sharing/permissions';
import { getOtherParty } from '@/devices/sharing/shareRecord';
import { useSharedDevice } from '@/devices/sharing/useSharedDevice';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/**
 * Returns the users who share an appliance, and the owner's actions for them. Pass `askForUpdate` if the appliance's
 * firmware doesn't support sharing yet.
 */
export function useShares(deviceId: string, askForUpdate?: () => void) {
  const navigation = useAppNavigation();
  const userId = useAppSelector(userIdSelector);
  const { sharedDevices, isLoading } = useSharedDevice(deviceId);

  // The event's own data isn't used. It only triggers a refetch, and the refreshed list then
  // updates the rows.
  useSubscription(OnDeviceRequestCreatedDocument, {
    variables: { device_id: deviceId },
    skip: !deviceId,
    fetchPolicy: 'network-only',
    ignoreResults: true,
    onData({ client }) {
      systemLog.info('deviceRequestCreatedSubscription called');
      refetchSharedDevices(client);
    },
  });

  return {
    sharedDevices,
    /** If the appliance belongs to someone else, the other user of the share is its owner. */
    ownerEmail: getOtherParty(sharedDevices[0], userId).email ?? '',
    // Does nothing while loading, since the number of shares isn't known yet. The firmware check
    // comes before the limit, so outdated firmware leads to the update prompt even when the list
    // is full.
    share() {
      if (isLoading) return;
      if (askForUpdate) askForUpdate();
      else if (sharedDevices.length >= DEVICE_SHARING_LIMIT) {
        modalPortal.show('SharedDeviceLimitReachDrawer', { deviceId });
      } else navigation.navigate(SCREENS.APPLIANCE_INVITE, { deviceId });
    },
    // Looks the share up again by id, as it may have ended since the row was drawn. Accepted
    // shares open the access editor. For the others the accepter decides: if Ann invited Bob, she
    // can resend the invitation, but if Bob requested access from Ann, she gets the request to
    // answer, or the update prompt.
    handleSharedUserPress({ id }: { id: string }) {
      const share = sharedDevices.find(({ shared_device_id }) => shared_device_id === id);
      if (!share) return;
      const props = { deviceId, sharedDeviceId: id };
      if (share.status === SharedDeviceStatus.Accepted) modalPortal.show('EditAccessDrawer', props);
      else if (share.accepter_id !== userId) modalPortal.show('ResendInviteDrawer', props);
      else if (askForUpdate) askForUpdate();
      else modalPortal.show('RequestAccessDrawer', props);
    },
  };
}
