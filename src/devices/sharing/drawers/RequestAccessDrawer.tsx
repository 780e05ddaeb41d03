import { SharedDeviceAcceptDocument, SharedDeviceRejectDocument } from '@/cloud/graphql/documents/sharing';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useTranslation } from '@/i18n/useTranslation';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useDialogHide, useHideWhen } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useRoleChoice } from '../useRoleChoice';
import { useShareChange } from '../useShareChange';
import { useLastSharedDevice } from '../useSharedDevice';
import { useSharingClick } from '../useSharingClick';
import { SharedAccessDrawerBase } from './SharedAccessDrawerBase';

/** The owner answers somebody who asks to use an appliance. */
export function RequestAccessDrawer({ deviceId, sharedDeviceId = '' }: DialogProps['RequestAccessDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'deviceSharing.requestAccessDrawer' });
  const hide = useDialogHide();
  const { share, isGone } = useLastSharedDevice(deviceId, sharedDeviceId);
  // Answered on the owner's other phone, with a role that nobody has chosen here.
  useHideWhen(isGone || share?.status === SharedDeviceStatus.Accepted);
  const { role, setRole } = useRoleChoice(share);
  const logPress = useSharingClick(share);
  const error = t('error');
  const [approve, isApproving] = useShareChange(SharedDeviceAcceptDocument, {
    error,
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
          deed: 'approve',
          onPress: () => approve({ shared_device_id: sharedDeviceId, permission: role }),
        },
        {
          children: t('decline'),
          variant: 'tertiary',
          deed: 'decline',
          onPress: () => decline({ shared_device_id: sharedDeviceId }),
        },
      ]}
    />
  );
}
