import { useIsFocused } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { ReconnectSuccessConfig, useReconnect } from '@/devices/bluetooth/useReconnect';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { modelNumberSelector } from '@/state/device/selectors';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useFinished } from '@/ui/shared/useFinished';

/** The drawer moves out of the way first, and comes back when the screen stands still. */
const DRAWER_MS = 500;

interface Drawer {
  deviceId: string;
  closeDrawer: () => void;
  openDrawer: () => void;
}

/**
 * Offers to get the cooker back. Where that doesn't work by itself, the drawer makes way for the steps of a new
 * connection and returns with the user.
 */
export function useReconnectPrompt({ deviceId, closeDrawer, openDrawer }: Drawer) {
  const { t } = useTranslation('portal', { keyPrefix: 'statusModal' });
  const { connect } = useSliceActions('Device');
  const [isReopenPending, setReopenPending] = useState(false);
  const prompt = useRef<string>(undefined);

  const { isReconnecting, startManualReconnect } = useReconnect({
    deviceId,
    reconnectSuccessConfig: ReconnectSuccessConfig.BLE_OR_WIFI,
    onReconnectSuccessCallback: () => prompt.current && dialogs.hide(prompt.current),
    onReconnectFailCallback() {
      setReopenPending(true);
      closeDrawer();
      const modelNumber = modelNumberSelector(getStore().getState(), { deviceId });
      setTimeout(() => connect({ deviceId, modelNumber, isReconnect: true }), DRAWER_MS);
    },
  });

  useFinished(!useIsFocused(), () => {
    if (isReopenPending) setTimeout(openDrawer, DRAWER_MS);
  });

  return {
    /** The user's choices in the drawer are kept as long. */
    isReopenPending,
    handleReopened: () => setReopenPending(false),
    openReconnectModal() {
      const { modalID } = modalPortal.show('InfoModal', {
        title: t('disconnected'),
        description: t('disconnectedDescription_SC'),
        buttons: [
          { text: t('cancel'), closeOnPress: true },
          {
            text: t('connect'),
            color: 'surfaceAccent',
            loading: isReconnecting,
            closeOnPress: true,
            onPress: startManualReconnect,
          },
        ],
      });
      prompt.current = modalID;
    },
  };
}
