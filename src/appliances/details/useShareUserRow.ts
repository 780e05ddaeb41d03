import { getInitials } from '@/base/text';
import { OnSharedDeviceRemovedDocument } from '@/cloud/graphql/documents/sharingEvents';
import { SharedDevicePermission, SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useSubscription } from '@/cloud/graphql/hooks';
import { refetchSharedDevices } from '@/cloud/graphql/refetchSharedDevices';
import type { Share } from '@/devices/sharing/shareRecord';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';

export interface ShareUserListProps {
  sharedDevice: Share;
  handleSharedUserPress: (pressed: { id: string }) => void;
}

/**
 * Returns the texts and the picture for a user who shares an appliance, is invited to it or has requested it. The row
 * disappears when the share ends.
 */
export function useShareUserRow({ sharedDevice, handleSharedUserPress }: ShareUserListProps) {
  const { t } = useTranslation('components', { keyPrefix: 'shareUserList' });
  const { t: tRole } = useTranslation('common', { keyPrefix: 'shareDevicePermission' });
  const userId = useAppSelector(userIdSelector);
  const { shared_device_id, requester_id, status, permission } = sharedDevice;

  useSubscription(OnSharedDeviceRemovedDocument, {
    variables: { shared_device_id },
    skip: !shared_device_id,
    fetchPolicy: 'network-only',
    ignoreResults: true,
    onData: ({ client }) => refetchSharedDevices(client),
  });

  const isInvited = requester_id === userId;
  const { email, person, profile } = isInvited
    ? {
        email: sharedDevice.accepter_email,
        person: sharedDevice.accepter,
        profile: sharedDevice.accepter_profile,
      }
    : {
        email: sharedDevice.requester_email,
        person: sharedDevice.requester,
        profile: sharedDevice.requester_profile,
      };
  const roles = {
    [SharedDevicePermission.Control]: tRole('control'),
    [SharedDevicePermission.View]: tRole('view'),
  };
  const isPending = status === SharedDeviceStatus.Pending;
  return {
    email,
    avatar: {
      uri: profile?.display_picture,
      // An invited user may have no account and therefore no name. Use the first letter of the email address then.
      initials: getInitials(person?.first_name, person?.last_name) || email?.slice(0, 1).toUpperCase(),
    },
    isPending,
    description: isPending ? t(isInvited ? 'inviteSent' : 'requested') : permission && roles[permission],
    onPress: () => handleSharedUserPress({ id: shared_device_id }),
  };
}
