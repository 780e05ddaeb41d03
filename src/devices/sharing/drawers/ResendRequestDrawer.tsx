/*
 * Shows a request for access that is still open, with one button that sends it again and one that
 * withdraws it by removing the share. The share is looked up by the device and share IDs, and both
 * mutations go through the same hook with the same error text. The drawer hides when either
 * mutation completes, and also by itself once the share is gone or accepted.
 */
import {
  SendDeviceSharingRequestDocument,
  SharedDeviceRemoveDocument,
} from '@/cloud/graphql/documents/sharing';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useTranslation } from '@/i18n/useTranslation';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useDialogHide, useHideDialogWhen } from '@/ui/design/controls/drawer/dialogHide';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useLogSharingClick } from '../useLogSharingClick';
import { useShareChange } from '../useShareChange';
import { useLastSharedDevice } from '../useSharedDevice';
import { SharedAccessDrawerBase } from './SharedAccessDrawerBase';

/** Lets a user send a request for access again, or cancel it. */
export function ResendRequestDrawer({ deviceId, sharedDeviceId = '' }: DialogProps['ResendRequestDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'deviceSharing.resendRequestDrawer' });
  const hide = useDialogHide();
  const { share, isGone } = useLastSharedDevice(deviceId, sharedDeviceId);
  // Close the drawer if the request was accepted. The drawer's Cancel button would then end the other user's access.
  useHideDialogWhen(isGone || share?.status === SharedDeviceStatus.Accepted);
  const logPress = useLogSharingClick(share);
  const error = t('error');
  const [resend, isSending] = useShareChange(SendDeviceSharingRequestDocument, {
    error,
    refetches: false,
    // Runs on completion and not on the press, so a resend that fails is not logged here.
    onCompleted() {
      logPress(ComponentNames.device_sharing.request_access);
      hide();
    },
  });
  // Its busy flag, like that of the resend, disables the resend button, so that a request isn't
  // sent again while it is being withdrawn.
  const [cancel, isCancelling] = useShareChange(SharedDeviceRemoveDocument, { error, onCompleted: hide });

  return (
    <SharedAccessDrawerBase
      deviceId={deviceId}
      sharedDevice={share}
      buttons={[
        {
          children: t('resendRequest'),
          variant: 'primary',
          disabled: isSending || isCancelling,
          // Sending again names the appliance, whereas cancelling names the share.
          onPress: () => resend({ device_id: deviceId }),
        },
        {
          children: t('cancelRequest'),
          variant: 'tertiary',
          actionKey: 'cancel',
          onPress: () => cancel({ shared_device_id: sharedDeviceId }),
        },
      ]}
    >
      <Typography variant="subheadline" color="textPrimary" textAlign="center">
        {t('description')}
      </Typography>
    </SharedAccessDrawerBase>
  );
}
