/*
 * Connects the confirmation question to whichever mutation the caller passes in. Confirming sends
 * the id of the share; the question is busy while the request runs, and a failure comes back to it
 * as readable text.
 */
import type { TypedDocumentNode } from '@apollo/client';
import { useShareMutation } from '@/devices/sharing/useShareMutation';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { AccessRemovalQuestion } from './AccessRemovalQuestion';

type RemovalProps = DialogProps['RevokeAccessModal'];

interface Props extends RemovalProps {
  mutation: TypedDocumentNode<unknown, { shared_device_id: string }>;
  /** Key of the dialog's texts in the translations. */
  translationKey: 'removeInviteModal' | 'revokeAccessModal';
}

/** Asks for confirmation before another user loses access to an appliance, or an invitation is withdrawn. */
export function SharedAccessModalBase({
  mutation,
  translationKey,
  sharedDeviceId,
  email,
  deviceName,
  onSuccess,
}: Props) {
  const hide = useDialogHide();
  const [remove, { error, loading }] = useShareMutation(mutation, {
    // Runs only after the mutation has succeeded. A failed request therefore leaves the dialog
    // open with its error, and the caller isn't told of a success.
    onCompleted() {
      onSuccess?.();
      hide();
    },
  });
  return (
    <AccessRemovalQuestion
      texts={translationKey}
      shareIds={[sharedDeviceId]}
      email={email}
      deviceName={deviceName}
      error={getServiceErrorText(error)}
      isBusy={loading}
      onConfirm={() => remove({ shared_device_id: sharedDeviceId })}
    />
  );
}
