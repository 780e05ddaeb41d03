import { ConnectionConfig } from '@/base/catalogue/statusCodes';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import { deviceBtStateSelector } from '@/state/bluetooth/selectors';
import { isBtConnectedSelector, isWifiConnectedSelector } from '@/state/device/selectors';
import { isInternetReachableSelector } from '@/state/network/selectors';
import type { RootState } from '@/state/slices';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';

/** Returns the state of everything that the connection to an appliance depends on. */
export function selectConnectionState(state: RootState, props: { deviceId: string }) {
  return {
    isBluetoothOn: deviceBtStateSelector(state) === 'on',
    // Whether the phone has internet. If this isn't known yet, it counts as offline.
    isOnline: isInternetReachableSelector(state) === true,
    hasTimeDrift: !!hasTimeDriftSelector(state),
    clientStatus: clientStatusSelector(state),
    isBtConnected: !!isBtConnectedSelector(state, props),
    isWifiConnected: !!isWifiConnectedSelector(state, props),
  };
}
export type ConnectionState = ReturnType<typeof selectConnectionState>;

/** Returns the one connection status to show. Problems that the user can fix come first. */
export function getConnectionConfig(connection: ConnectionState): ConnectionConfig {
  const { isBtConnected, isWifiConnected } = connection;
  if (!connection.isBluetoothOn && !isWifiConnected) return ConnectionConfig.BLUETOOTH_OFF;
  if (!connection.isOnline) {
    return isBtConnected ? ConnectionConfig.NO_INTERNET_BUT_BLE : ConnectionConfig.NO_INTERNET;
  }
  if (connection.hasTimeDrift) {
    return isBtConnected ? ConnectionConfig.TIME_DRIFT_BUT_BLE : ConnectionConfig.TIME_DRIFT;
  }
  if (connection.clientStatus === ClientStatus.DISCONNECTED) {
    return isBtConnected
      ? ConnectionConfig.NO_CLOUD_CONNECTION_BUT_BLE
      : ConnectionConfig.NO_CLOUD_CONNECTION;
  }
  if (isBtConnected) return isWifiConnected ? ConnectionConfig.BLE_AND_WIFI : ConnectionConfig.BLE_ONLY;
  return isWifiConnected ? ConnectionConfig.WIFI_ONLY : ConnectionConfig.NO_CONNECTION;
}

/**
 * Whether the appliance can be used over Wi-Fi now. This also requires that the phone is connected to the cloud, and
 * that its clock is correct.
 */
export const isOnWifi = ({
  isWifiConnected,
  isOnline,
  clientStatus,
  hasTimeDrift,
}: ConnectionState): boolean =>
  isWifiConnected && isOnline && clientStatus === ClientStatus.CONNECTED && !hasTimeDrift;
