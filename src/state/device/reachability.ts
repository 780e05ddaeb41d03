import { thermometerTypes } from '@/base/catalogue/appliances';
import type { RootState } from '@/state/slices';
import { clientStatusSelector, isPresenceAwaitedSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import type { DeviceRootState } from './baseSelectors';
import { deviceSelector, modelNumberSelector } from './selectors';
import type { DeviceRecord } from './types';

type Link = Pick<DeviceRecord, 'is_wifi_connected' | 'is_bt_connected'>;

/**
 * Whether an appliance is online, even if the phone is offline. Appliances that need Wi-Fi don't count as connected
 * over Bluetooth alone.
 */
export const isConnected = (device: Link & Pick<DeviceRecord, 'is_wifi_required'>): boolean =>
  !!device.is_wifi_connected || (!device.is_wifi_required && !!device.is_bt_connected);

/**
 * Whether the phone reaches an appliance through the cloud. Until the cloud has first reported who is online,
 * appliances of unknown status count as reachable.
 */
export function isCloudReachable(
  { is_wifi_connected }: Link,
  clientStatus: ClientStatus,
  isPresenceAwaited = false,
): boolean {
  return clientStatus === ClientStatus.CONNECTED && !!(is_wifi_connected ?? isPresenceAwaited);
}

const isHubReachable: typeof isCloudReachable = (link, ...cloud) =>
  isCloudReachable(link, ...cloud) || !!link.is_bt_connected;

/**
 * Returns a function that checks whether commands can reach appliances of a model. Hubs can also be reached over
 * Bluetooth, other appliances only through the cloud.
 */
export const getReachabilityCheck = (modelNumber: string): typeof isCloudReachable =>
  thermometerTypes.includes(modelNumber) ? isHubReachable : isCloudReachable;

interface ForDevice {
  deviceId: string | undefined;
}

export const isConnectedSelector = (state: DeviceRootState, props: ForDevice): boolean =>
  isConnected(deviceSelector(state, props) ?? {});

const createReachabilitySelector =
  (reaches: typeof isCloudReachable) => (state: RootState, props: ForDevice) => {
    const device = deviceSelector(state, props);
    return !!device && reaches(device, clientStatusSelector(state), isPresenceAwaitedSelector(state));
  };

/** Whether commands can reach a hub. Use it if the model may not be known yet. */
export const isHubReachableSelector = createReachabilitySelector(isHubReachable);
export const isCloudReachableSelector = createReachabilitySelector(isCloudReachable);

/** Whether commands can reach an appliance now. */
export const isReachableSelector = (state: RootState, props: ForDevice): boolean =>
  createReachabilitySelector(getReachabilityCheck(modelNumberSelector(state, props)))(state, props);
