/*
 * Shows a dialog that starts a manual reconnection and reports how it ends. Success, "Cancel" and
 * a press on the backdrop all lead to `onClosed`, while a failure leads to `onFailed` if the
 * dialog is still open. `ReconnectModal` controls only how long `Offer`, which holds the
 * reconnection hook, stays mounted.
 */
import { useState } from 'react';
import { ReconnectSuccessConfig, useReconnect } from '@/devices/bluetooth/useReconnect';
import { useTranslation } from '@/i18n/useTranslation';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';

interface Props {
  deviceId: string;
  isThermometer?: boolean;
  isOpen: boolean;
  onConnect?: () => void;
  onClosed: () => void;
  onFailed: () => void;
}

/** Offers to reconnect an offline appliance. The dialog stays open until that succeeds or fails. */
export function ReconnectModal(props: Props) {
  const [isShown, setShown] = useState(false);
  // Setting state during rendering mounts `Offer` as soon as `isOpen` becomes true. When it
  // becomes false, `isShown` stays true until `onModalHide`, so the dialog can finish closing
  // before it is unmounted.
  if (props.isOpen && !isShown) setShown(true);
  return isShown ? <Offer {...props} onHidden={() => setShown(false)} /> : null;
}

function Offer(props: Props & { onHidden: () => void }) {
  const { deviceId, isThermometer = false, isOpen, onConnect, onClosed, onFailed, onHidden } = props;
  const { t } = useTranslation('portal', { keyPrefix: 'statusModal' });
  const { isReconnecting, startManualReconnect } = useReconnect({
    deviceId,
    reconnectSuccessConfig: ReconnectSuccessConfig.BLE_OR_WIFI,
    onReconnectSuccessCallback: onClosed,
    onReconnectFailCallback() {
      // Don't open another screen if the user has closed the dialog meanwhile.
      if (isOpen) onFailed();
    },
  });
  function connect() {
    startManualReconnect();
    onConnect?.();
  }
  return (
    <DeprecatedModal
      isOpen={isOpen}
      onBackdropPress={onClosed}
      onModalHide={onHidden}
      size="small"
      title={t('disconnected')}
      description={t(isThermometer ? 'disconnectedDescription_ST' : 'disconnectedDescription_SC')}
      buttons={[
        { text: t('cancel'), onPress: onClosed },
        {
          text: t('connect'),
          color: 'textAccent',
          loading: isReconnecting,
          disabled: isReconnecting,
          onPress: connect,
        },
      ]}
    />
  );
}
