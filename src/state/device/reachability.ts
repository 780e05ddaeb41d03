import { thermometerTypes } from '@/base/catalogue/appliances';
import type { RootState } from '@/state/slices';
import { clientStatusSelector, isPresenceAwaitedSelector } from '@/state/wifi/selectors';
import { isCloudReachable, isHubReachable } from './connectivity';
import { deviceSelector, modelNumberSelector } from './selectors';

interface ForDevice {
  deviceId: string | undefined;
}

const ask = (reaches: typeof isCloudReachable) => (state: RootState, props: ForDevice) => {
  const device = deviceSelector(state, props);
  return !!device && reaches(device, clientStatusSelector(state), isPresenceAwaitedSelector(state));
};

/** Whatever its model is: it may not be known yet. */
export const isHubReachableSelector = ask(isHubReachable);
export const isCloudReachableSelector = ask(isCloudReachable);

/** Whether commands reach an appliance now: a hub also over Bluetooth, the others over the cloud alone. */
export const isReachableSelector = (state: RootState, props: ForDevice): boolean =>
  thermometerTypes.includes(modelNumberSelector(state, props))
    ? isHubReachableSelector(state, props)
    : isCloudReachableSelector(state, props);
