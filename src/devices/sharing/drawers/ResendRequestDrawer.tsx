import {
  SendDeviceSharingRequestDocument,
  SharedDeviceRemoveDocument,
} from '@/cloud/graphql/documents/sharing';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useTranslation } from '@/i18n/useTranslation';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useDialogHide, useHideWhen } from '@/ui/design/controls/drawer/dialogHide';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useShareChange } from '../useShareChange';
import { useLastSharedDevice } from '../useSharedDevice';
import { useSharingClick } from '../useSharingClick';
import { SharedAccessDrawerBase } from './SharedAccessDrawerBase';

/** Somebody who asked to use an appliance reminds its owner, or gives up. */
export function ResendRequestDrawer({ deviceId, sharedDeviceId = '' }: DialogProps['ResendRequestDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'deviceSharing.resendRequestDrawer' });
  const hide = useDialogHide();
  const { share, isGone } = useLastSharedDevice(deviceId, sharedDeviceId);
  // A person who took back a request that is accepted would end the share.
  useHideWhen(isGone || share?.status === SharedDeviceStatus.Accepted);
  const logPress = useSharingClick(share);
  const error = t('error');
  const [resend, isSending] = useShareChange(SendDeviceSharingRequestDocument, {
    error,
    refetches: false,
    onCompleted() {
      logPress(ComponentNames.device_sharing.request_access);
      hide();
    },
  });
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
          onPress: () => resend({ device_id: deviceId }),
        },
        {
          children: t('cancelRequest'),
          variant: 'tertiary',
          deed: 'cancel',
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
