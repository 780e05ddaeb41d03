import { DeviceState } from '@/base/catalogue/ovenStates';
import { isUpdatingFirmware } from '@/state/device/otaStatus';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';

/** Whether an oven would accept a cook now. */
export function canStartSelector(state: RootState, props: { deviceId: string }): boolean {
  const oven = deviceSelector(state, props) ?? {};
  return (
    isReachableSelector(state, props) && !isUpdatingFirmware(oven) && oven.device_state !== DeviceState.ERROR
  );
}
