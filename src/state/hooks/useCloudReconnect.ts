import { useSliceActions } from '@/state/access/hooks';

/**
 * Returns a function for buttons with which the user reconnects to the cloud. It includes the appliances that the app
 * had excluded from the connection. Otherwise they would stay offline until the user reopens the app.
 */
export function useCloudReconnect() {
  const { connectClient, resetExclusionState } = useSliceActions('Wifi');
  return () => {
    resetExclusionState();
    connectClient();
  };
}
