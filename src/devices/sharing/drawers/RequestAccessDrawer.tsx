/*
 * Shows a request for access with a choice of roles, so that the owner can approve it with a role
 * of their choosing or decline it. Both answers use the same requests as answering an invitation,
 * but an approval also carries the role. The drawer closes when either answer completes, or when
 * the share's record shows that the request was settled elsewhere.
 */
import { SharedDeviceAcceptDocument, SharedDeviceRejectDocument } from '@/cloud/graphql/documents/sharing';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useTranslation } from '@/i18n/useTranslation';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useDialogHide, useHideDialogWhen } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useLogSharingClick } from '../useLogSharingClick';
import { useRoleChoice } from '../useRoleChoice';
import { useShareChange } from '../useShareChange';
import { useLastSharedDevice } from '../useSharedDevice';
import { SharedAccessDrawerBase } from './SharedAccessDrawerBase';

/** Lets the owner approve or decline a request for access to an appliance. */
export function RequestAccessDrawer({ deviceId, sharedDeviceId = '' }: DialogProps['RequestAccessDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'deviceSharing.requestAccessDrawer' });
  const hide = useDialogHide();
  const { share, isGone } = useLastSharedDevice(deviceId, sharedDeviceId);
  // Close the drawer if the owner has approved the request on another phone, maybe with another role.
  useHideDialogWhen(isGone || share?.status === SharedDeviceStatus.Accepted);
  // The owner may pick another role than the one in the share's record. The choice stays local
  // until the approval is sent.
  const { role, setRole } = useRoleChoice(share);
  const logPress = useLogSharingClick(share);
  const error = t('error');
  // While either answer is on its way, the approve button is disabled, so an approval can't follow
  // a decline that is still running.
  const [approve, isApproving] = useShareChange(SharedDeviceAcceptDocument, {
    error,
    // Runs only after success, so failed approvals are not logged. The event has the same
    // component name as an accepted invitation.
    onCompleted() {
      hide();
      logPress(ComponentNames.device_sharing.accept_invite);
    },
  });
  const [decline, isDeclining] = useShareChange(SharedDeviceRejectDocument, { error, onCompleted: hide });

  return (
    <SharedAccessDrawerBase
      deviceId={deviceId}
      sharedDevice={share}
      permission={role}
      hasRadioButtons={true}
      onRoleChange={setRole}
      buttons={[
        {
          children: t('approve'),
          variant: 'primary',
          disabled: isApproving || isDeclining,
          actionKey: 'approve',
          // Sends the role that is selected at the time of the press, not the one that was asked
          // for.
          onPress: () => approve({ shared_device_id: sharedDeviceId, permission: role }),
        },
        {
          children: t('decline'),
          variant: 'tertiary',
          actionKey: 'decline',
          // A declined request gets no role, so the share's id is enough.
          onPress: () => decline({ shared_device_id: sharedDeviceId }),
        },
      ]}
    />
  );
}
