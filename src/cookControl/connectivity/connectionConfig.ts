import { ConnectionConfig } from '@/base/catalogue/statusCodes';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import { deviceBtStateSelector } from '@/state/bluetooth/selectors';
import { isBtConnectedSelector, isWifiConnectedSelector } from '@/state/device/selectors';
import { isInternetReachableSelector } from '@/state/network/selectors';
import type { RootState } from '@/state/slices';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';

/** All that the app knows of an appliance's two links. */
export function getLinks(state: RootState, props: { deviceId: string }) {
  return {
    isBluetoothOn: deviceBtStateSelector(state) === 'on',
    // Not yet known counts as none.
    isOnline: isInternetReachableSelector(state) === true,
    hasTimeDrift: !!hasTimeDriftSelector(state),
    clientStatus: clientStatusSelector(state),
    isBtConnected: !!isBtConnectedSelector(state, props),
    isWifiConnected: !!isWifiConnectedSelector(state, props),
  };
}
export type Links = ReturnType<typeof getLinks>;

/** The one thing to tell of them: what the user can mend comes before how the appliance is linked. */
export function getConnectionConfig(links: Links): ConnectionConfig {
  const { isBtConnected, isWifiConnected } = links;
  if (!links.isBluetoothOn && !isWifiConnected) return ConnectionConfig.BLUETOOTH_OFF;
  if (!links.isOnline) {
    return isBtConnected ? ConnectionConfig.NO_INTERNET_BUT_BLE : ConnectionConfig.NO_INTERNET;
  }
  if (links.hasTimeDrift) {
    return isBtConnected ? ConnectionConfig.TIME_DRIFT_BUT_BLE : ConnectionConfig.TIME_DRIFT;
  }
  if (links.clientStatus === ClientStatus.DISCONNECTED) {
    return isBtConnected
      ? ConnectionConfig.NO_CLOUD_CONNECTION_BUT_BLE
      : ConnectionConfig.NO_CLOUD_CONNECTION;
  }
  if (isBtConnected) return isWifiConnected ? ConnectionConfig.BLE_AND_WIFI : ConnectionConfig.BLE_ONLY;
  return isWifiConnected ? ConnectionConfig.WIFI_ONLY : ConnectionConfig.NO_CONNECTION;
}

/** Whether the appliance can be used over Wi-Fi now, which takes more than its own link. */
export const isOnWifi = ({ isWifiConnected, isOnline, clientStatus, hasTimeDrift }: Links): boolean =>
  isWifiConnected && isOnline && clientStatus === ClientStatus.CONNECTED && !hasTimeDrift;
