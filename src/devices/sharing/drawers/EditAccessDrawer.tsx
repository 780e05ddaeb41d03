/*
 * Shows a share with a choice of roles and offers to save the chosen role or to revoke the access.
 * The share's record feeds the role choice, and the chosen role goes back to the service when the
 * owner presses save. Revoking is left to a separate confirmation dialog, which closes this drawer
 * after it has succeeded.
 */
import { UpdateRoleDocument } from '@/cloud/graphql/documents/sharing';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { useDialogHide, useHideDialogWhen } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { getOtherParty } from '../shareRecord';
import { useRoleChoice } from '../useRoleChoice';
import { useShareChange } from '../useShareChange';
import { useLastSharedDevice } from '../useSharedDevice';
import { SharedAccessDrawerBase } from './SharedAccessDrawerBase';

/** Lets the owner change or revoke a user's access to an appliance. */
export function EditAccessDrawer({ deviceId, sharedDeviceId = '' }: DialogProps['EditAccessDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'deviceSharing.editAccessDrawer' });
  const hide = useDialogHide();
  const userId = useAppSelector(userIdSelector);
  // Ties the confirmation dialog opened below to this drawer, so that it doesn't stay open without
  // it.
  const own = useCloseDialogWithView();
  const { share, isGone } = useLastSharedDevice(deviceId, sharedDeviceId);
  // Once the share no longer exists, there is nothing left to edit or revoke.
  useHideDialogWhen(isGone);
  // `isNew` keeps the save button disabled until the choice would change something.
  const { role, setRole, isNew } = useRoleChoice(share);
  // The drawer closes only on completion, so after a failure the owner still has their choice and
  // can try again.
  const [save, isSaving] = useShareChange(UpdateRoleDocument, { error: t('error'), onCompleted: hide });

  // Sends no request itself. The email and the name fall back to empty texts if the share's record
  // isn't there.
  const revoke = () =>
    own(
      modalPortal.show('RevokeAccessModal', {
        sharedDeviceId,
        email: getOtherParty(share, userId).email ?? '',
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
          children: t('save'),
          variant: 'primary',
          disabled: !isNew || isSaving,
          onPress: () => save({ shared_device_id: sharedDeviceId, permission: role }),
        },
        { children: t('revokeAccess'), variant: 'tertiary', onPress: revoke },
      ]}
    />
  );
}
