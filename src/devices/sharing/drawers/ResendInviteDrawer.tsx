/*
 * Shows a pending invitation with a choice of roles and lets the owner send it again or withdraw
 * it. Sending goes through the request for new invitations, with the email taken from the share's
 * record. Withdrawing is left to a confirmation dialog, which closes this drawer after it has
 * succeeded.
 */
import { SendDeviceSharingInviteDocument } from '@/cloud/graphql/documents/sharing';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useTranslation } from '@/i18n/useTranslation';
import { logEvent } from '@/platform/analytics';
import { useDialogHide, useHideDialogWhen } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { useRoleChoice } from '../useRoleChoice';
import { useShareChange } from '../useShareChange';
import { useLastSharedDevice } from '../useSharedDevice';
import { SharedAccessDrawerBase } from './SharedAccessDrawerBase';

/** Lets the owner send an invitation again, also with another role, or withdraw it. */
export function ResendInviteDrawer({ deviceId, sharedDeviceId = '' }: DialogProps['ResendInviteDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'deviceSharing.resendInviteDrawer' });
  const hide = useDialogHide();
  const { share, isGone } = useLastSharedDevice(deviceId, sharedDeviceId);
  // Close the drawer if the invitation was accepted. Withdrawing it then would end the other user's access.
  useHideDialogWhen(isGone || share?.status === SharedDeviceStatus.Accepted);
  // Both the new invitation and the confirmation dialog use this address. It is empty while the
  // share's record isn't there.
  const email = share?.accepter_email ?? '';
  // Sending again with an unchanged role is useful too, so the button below doesn't depend on
  // whether the choice is new.
  const { role, setRole } = useRoleChoice(share);
  const [resend, isSending] = useShareChange(SendDeviceSharingInviteDocument, {
    error: t('error'),
    // Logs the role that was chosen here, which may differ from the one in the share's record. One
    // press sends to one address, hence the count of 1.
    onCompleted() {
      logEvent('device_sharing.send_invitation.success', {
        model_number: share?.device?.model_number ?? '',
        number_of_invitations: 1,
        access_role: role,
        is_resend: true,
      });
      // Not reached after a failure, so the drawer stays open with the chosen role for another
      // try.
      hide();
    },
  });

  // Closes the confirmation dialog together with the drawer, for example when the invitation is accepted.
  const own = useCloseDialogWithView();
  // Only opens the confirmation. This drawer stays open behind it, and cancelling there leaves the
  // invitation as it was.
  const withdraw = () =>
    own(
      modalPortal.show('RemoveInviteModal', {
        sharedDeviceId,
        email,
        deviceName: share?.device?.name ?? '',
        onSuccess: hide,
      }),
    );
  return (
    <SharedAccessDrawerBase
      deviceId={deviceId}
      sharedDevice={share}
      permission={role}
      hasRadioButtons={true}
      onRoleChange={setRole}
      buttons={[
        {
          children: t('resendInvite'),
          variant: 'primary',
          disabled: isSending,
          // Identifies the invitation by appliance and address, not by the share's id, because
          // this request is the one that also creates invitations.
          onPress: () => resend({ device_id: deviceId, email, permission: role }),
        },
        { children: t('deleteInvite'), variant: 'tertiary', onPress: withdraw },
      ]}
    />
  );
}
