import { thermometerTypes } from '@/base/catalogue/appliances';
import type { RootState } from '@/state/slices';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { isCloudReachable, isHubReachable } from './connectivity';
import { deviceSelector, modelNumberSelector } from './selectors';

/** Whether commands reach an appliance now: a hub also over Bluetooth, the others over the cloud alone. */
export function isReachableSelector(state: RootState, props: { deviceId: string | undefined }): boolean {
  const isReachable = thermometerTypes.includes(modelNumberSelector(state, props))
    ? isHubReachable
    : isCloudReachable;
  return isReachable(deviceSelector(state, props) ?? {}, clientStatusSelector(state));
}
