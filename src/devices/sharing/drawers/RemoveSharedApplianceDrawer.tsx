import { SharedDeviceRemoveDocument } from '@/cloud/graphql/documents/sharing';
import { SharedDevicePermission } from '@/cloud/graphql/enums';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { deviceSelector } from '@/state/device/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useShareChange } from '../useShareChange';
import { useLastSharedDevice } from '../useSharedDevice';
import { SharedAccessDrawerBase } from './SharedAccessDrawerBase';

/** Lets a user give up an appliance that is shared with them. */
export function RemoveSharedApplianceDrawer({
  deviceId,
  sharedDeviceId = '',
  onSuccess,
}: DialogProps['RemoveSharedApplianceDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'deviceSharing.removeSharedApplianceDrawer' });
  const hide = useDialogHide();
  const { removeDevice } = useSliceActions('Device');
  const { share } = useLastSharedDevice(deviceId, sharedDeviceId);
  const [leave, isLeaving] = useShareChange(SharedDeviceRemoveDocument, {
    error: t('error'),
    onCompleted() {
      // Remove the appliance only if the app still has its record. A notification from the service may have removed it
      // already, and `removeDevice` would then treat it as the user's own.
      if (deviceSelector(getStore().getState(), { deviceId })) removeDevice({ deviceId });
      hide();
      onSuccess?.();
    },
  });
  return (
    <SharedAccessDrawerBase
      deviceId={deviceId}
      sharedDevice={share}
      backdropPressBehavior="close"
      permission={share?.permission ?? SharedDevicePermission.View}
      buttons={[
        {
          children: t('removeAppliance'),
          variant: 'destructiveSecondaryOnSurface',
          disabled: isLeaving,
          onPress: () => leave({ shared_device_id: sharedDeviceId }),
        },
      ]}
    />
  );
}
