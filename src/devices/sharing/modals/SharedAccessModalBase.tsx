import type { TypedDocumentNode } from '@apollo/client';
import { useMutation } from '@/cloud/graphql/hooks';
import { useTranslation } from '@/i18n/useTranslation';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

type RemovalProps = DialogProps['RevokeAccessModal'];

interface Props extends RemovalProps {
  mutation: TypedDocumentNode<unknown, { shared_device_id: string }>;
  /** The group of its texts. */
  translationKey: 'removeInviteModal' | 'revokeAccessModal';
}

/** Asks before one share ends. */
export function SharedAccessModalBase({
  mutation,
  translationKey,
  sharedDeviceId,
  email,
  deviceName,
  onSuccess,
}: Props) {
  const { t } = useTranslation('portal', { keyPrefix: `deviceSharing.${translationKey}` });
  const hide = useDialogHide();
  const [remove, { error, loading }] = useMutation(mutation, {
    refetchQueries: ['GetSharedDevices'],
    onCompleted() {
      onSuccess?.();
      hide();
    },
    // The dialog shows it.
    onError: () => undefined,
  });
  return (
    <ModalComponent
      size="small"
      title={t('title')}
      description={t('description', { deviceName, email })}
      error={error?.message}
      buttons={[
        { text: t('cancel'), color: 'neutral', disabled: loading, onPress: hide },
        {
          text: t('remove'),
          color: 'danger',
          disabled: loading,
          loading,
          onPress: () => remove({ variables: { shared_device_id: sharedDeviceId } }),
        },
      ]}
    />
  );
}
