import { useIsFocused } from '@react-navigation/native';
import { useState } from 'react';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { modelNumberSelector } from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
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
  const { connect } = useSliceActions('Device');
  const [isOpen, setOpen] = useState(false);
  const [isReopenPending, setReopenPending] = useState(false);
  const close = () => setOpen(false);
  const { isConnected } = useDevice({ deviceId });
  // It may come back by itself.
  useFinished(!isConnected, close);

  useFinished(!useIsFocused(), () => {
    if (isReopenPending) setTimeout(openDrawer, DRAWER_MS);
  });

  return {
    /** The user's choices in the drawer are kept as long. */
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
