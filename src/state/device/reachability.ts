import { thermometerTypes } from '@/base/catalogue/appliances';
import type { RootState } from '@/state/slices';
import { clientStatusSelector, isPresenceAwaitedSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import type { DeviceRootState } from './baseSelectors';
import { deviceSelector, modelNumberSelector } from './selectors';
import type { DeviceRecord } from './types';

type Link = Pick<DeviceRecord, 'is_wifi_connected' | 'is_bt_connected'>;

/**
 * Whether an appliance itself can be heard, also when it is the phone that is offline. Those that need Wi-Fi are of no use
 * over Bluetooth alone.
 */
export const isConnected = (device: Link & Pick<DeviceRecord, 'is_wifi_required'>): boolean =>
  !!device.is_wifi_connected || (!device.is_wifi_required && !!device.is_bt_connected);

/** While the cloud's first answer is awaited, an appliance of which nothing is known isn't lost. */
export function isCloudReachable(
  { is_wifi_connected }: Link,
  clientStatus: ClientStatus,
  isPresenceAwaited = false,
): boolean {
  return clientStatus === ClientStatus.CONNECTED && !!(is_wifi_connected ?? isPresenceAwaited);
}

const isHubReachable: typeof isCloudReachable = (link, ...cloud) =>
  isCloudReachable(link, ...cloud) || !!link.is_bt_connected;

/** How commands reach appliances of a model: a hub also over Bluetooth, the others over the cloud alone. */
export const reachOf = (modelNumber: string): typeof isCloudReachable =>
  thermometerTypes.includes(modelNumber) ? isHubReachable : isCloudReachable;

interface ForDevice {
  deviceId: string | undefined;
}

export const isConnectedSelector = (state: DeviceRootState, props: ForDevice): boolean =>
  isConnected(deviceSelector(state, props) ?? {});

const ask = (reaches: typeof isCloudReachable) => (state: RootState, props: ForDevice) => {
  const device = deviceSelector(state, props);
  return !!device && reaches(device, clientStatusSelector(state), isPresenceAwaitedSelector(state));
};

/** Whatever its model is: it may not be known yet. */
export const isHubReachableSelector = ask(isHubReachable);
export const isCloudReachableSelector = ask(isCloudReachable);

/** Whether commands reach an appliance now. */
export const isReachableSelector = (state: RootState, props: ForDevice): boolean =>
  ask(reachOf(modelNumberSelector(state, props)))(state, props);
