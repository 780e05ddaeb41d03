/*
 * Asks for confirmation and then removes several shares, with one request for each. Success is
 * reported only if all removals succeed; otherwise the dialog stays open with an error, and
 * confirming again repeats all of them.
 */
import { useState } from 'react';
import { SharedDeviceRemoveDocument } from '@/cloud/graphql/documents/sharing';
import { useGraphqlClient } from '@/cloud/graphql/hooks';
import { refetchSharedDevices } from '@/cloud/graphql/refetchSharedDevices';
import { changeShare } from '@/devices/sharing/changeShare';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { AccessRemovalQuestion } from './AccessRemovalQuestion';

export function RevokeMultipleAccessModal({
  sharedDeviceIds,
  email,
  deviceName,
  onSuccess,
}: DialogProps['RevokeMultipleAccessModal']) {
  const hide = useDialogHide();
  const client = useGraphqlClient();
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string>();

  async function removeAll() {
    setError(undefined);
    setBusy(true);
    // All requests start here, before anything is awaited, so one failure doesn't keep the others
    // from being sent.
    const removals = sharedDeviceIds.map((shared_device_id) =>
      changeShare(client, SharedDeviceRemoveDocument, { shared_device_id }),
    );
    // Update the list in any case, because some requests may have succeeded although others failed.
    Promise.allSettled(removals).then(() => refetchSharedDevices(client));
    try {
      // Rejects at the first failure, possibly while other requests are still running. The refetch
      // above waits for all of them.
      await Promise.all(removals);
      onSuccess?.();
      hide();
    } catch (failure) {
      // Only a failure enables the buttons again, as success hides the dialog.
      setBusy(false);
      setError(getServiceErrorText(failure as Error));
    }
  }
  return (
    <AccessRemovalQuestion
      texts="revokeMultipleAccessModal"
      shareIds={sharedDeviceIds}
      email={email}
      deviceName={deviceName}
      error={error}
      isBusy={isBusy}
      onConfirm={removeAll}
    />
  );
}
