import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { FileTransferPage } from './FileTransferPage';
import { useFileTransfer } from './useFileTransfer';

interface Props {
  route: { params: { deviceId: string } };
}

/** Sends new server certificates to an appliance and restarts it. */
export default function FileTransfer({ route }: Props) {
  const { deviceId } = route.params;
  return <Rotation key={deviceId} deviceId={deviceId} />;
}

function Rotation({ deviceId }: { deviceId: string }) {
  const { reboot } = useSliceActions('Bluetooth');
  const { isTransferring, isBusy, message, error, begin } = useFileTransfer({
    deviceId,
    fileName: 'serverCertificate',
    next: {
      record: useAppSelector(({ Bluetooth }) => Bluetooth.rebootState),
      begin: (requestId) => reboot({ deviceId, requestId }),
      message: 'Certificate rotated successfully, rebooting...',
    },
  });
  return (
    <FileTransferPage
      deviceId={deviceId}
      title="File Transfer"
      text={message}
      error={error}
      button={{
        children: 'Rotate certificate',
        loading: isTransferring,
        disabled: isBusy,
        onPress: begin,
      }}
    />
  );
}
