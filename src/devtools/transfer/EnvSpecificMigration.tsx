import { showSystemConfirm } from '@/platform/systemDialogs';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { isBtConnectedSelector } from '@/state/device/selectors';
import { useIsMounted } from '@/ui/shared/useIsMounted';
import { FileTransferPage } from './FileTransferPage';
import { DESCRIPTION, FILE_TRANSFER_SUCCESS_MESSAGE, modalData } from './texts';
import { useFileTransfer } from './useFileTransfer';

interface Props {
  route: { params: { deviceId: string } };
}

/** Moves an appliance to another cloud: sends it the new configuration and resets it. */
export default function EnvSpecificMigration({ route }: Props) {
  const { deviceId } = route.params;
  // The key prevents a transfer to one appliance from ending with the reset of another.
  return <Migration key={deviceId} deviceId={deviceId} />;
}

function Migration({ deviceId }: { deviceId: string }) {
  const { resetDevice } = useSliceActions('Device');
  const isShown = useIsMounted();
  const { isTransferring, isFollowedUp, isBusy, message, error, begin } = useFileTransfer({
    deviceId,
    fileName: 'config',
    next: {
      record: useAppSelector(({ Device }) => Device.resetDeviceState),
      begin: (requestId) => resetDevice({ deviceId, useBTOnly: true, requestId }),
      message: FILE_TRANSFER_SUCCESS_MESSAGE,
    },
  });

  async function migrate() {
    const { title, description } = modalData;
    const isConfirmed = await showSystemConfirm({ title, message: description, no: 'Cancel', yes: 'OK' });
    if (isConfirmed && isShown() && isBtConnectedSelector(getStore().getState(), { deviceId })) begin();
  }
  return (
    <FileTransferPage
      deviceId={deviceId}
      title="Migration"
      status={isTransferring ? 'Migrating...' : isFollowedUp ? 'Factory Resetting...' : undefined}
      text={message ?? DESCRIPTION}
      error={error}
      button={{
        children: isTransferring ? 'Migrating' : 'Migrate',
        loading: isTransferring,
        disabled: isBusy,
        onPress: migrate,
      }}
    />
  );
}
