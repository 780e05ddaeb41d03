import { useIsFocused } from '@react-navigation/native';
import { useState } from 'react';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { modelNumberSelector } from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
import { useFinished } from '@/ui/shared/useFinished';

/** Time for the animation of the closing drawer or the opening screen, in ms. */
const DRAWER_MS = 500;

interface Drawer {
  deviceId: string;
  closeDrawer: () => void;
  openDrawer: () => void;
}

/**
 * Reconnects the cooker in a dialog. If that fails, the drawer closes and the screens for connecting an appliance open.
 * When the user returns, the drawer opens again.
 */
export function useReconnectPrompt({ deviceId, closeDrawer, openDrawer }: Drawer) {
  const { connect } = useSliceActions('Device');
  const [isOpen, setOpen] = useState(false);
  const [isReopenPending, setReopenPending] = useState(false);
  const close = () => setOpen(false);
  const { isConnected } = useDevice({ deviceId });
  // Close the dialog when the cooker is connected again.
  useFinished(!isConnected, close);

  useFinished(!useIsFocused(), () => {
    if (isReopenPending) setTimeout(openDrawer, DRAWER_MS);
  });

  return {
    /**
     * Whether the drawer was closed for connecting the cooker, and will open again. Keep the user's choices until then.
     */
    isReopenPending,
    handleReopened: () => setReopenPending(false),
    openReconnectModal: () => setOpen(true),
    reconnectModal: {
      deviceId,
      isOpen,
      onClosed: close,
      onFailed() {
        setReopenPending(true);
        close();
        closeDrawer();
        const modelNumber = modelNumberSelector(getStore().getState(), { deviceId });
        setTimeout(() => connect({ deviceId, modelNumber, isReconnect: true }), DRAWER_MS);
      },
    },
  };
}
