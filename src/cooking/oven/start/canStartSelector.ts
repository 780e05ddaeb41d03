import { DeviceState } from '@/base/catalogue/ovenStates';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceDeviceStateSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';

const busyStates: readonly unknown[] = [DeviceState.OTA_IN_PROGRESS, DeviceState.ERROR];

/** Whether an oven would take a cook now. */
export const canStartSelector = (state: RootState, props: { deviceId: string }): boolean =>
  isReachableSelector(state, props) && !busyStates.includes(deviceDeviceStateSelector(state, props));
