import { useAppSelector } from '@/state/access/hooks';
import { probeDockNumberSelector, probeIsActiveSelector } from '@/state/device/probeSelectors';
import {
  deviceDockedListSelector,
  isBtConnectedSelector,
  isWifiConnectedSelector,
} from '@/state/device/selectors';

/** Whether anybody can hear of a hub's probes now. */
export const useIsHubLinked = (deviceId: string): boolean =>
  useAppSelector(
    (state) => !!(isBtConnectedSelector(state, { deviceId }) || isWifiConnectedSelector(state, { deviceId })),
  );

/** How a hub's probe and the hub are together. */
export function useProbeLink(deviceId: string, probeAddress: string) {
  const isHubLinked = useIsHubLinked(deviceId);
  const isActive = useAppSelector((state) => !!probeIsActiveSelector(state, { probeAddress }));
  const isInNest = useAppSelector((state) => !!probeDockNumberSelector(state, { probeAddress }));
  const isDocked = useAppSelector((state) =>
    deviceDockedListSelector(state, { deviceId }).includes(probeAddress),
  );
  return {
    /** The hub hears the probe, or holds it. */
    isConnected: isHubLinked && (isActive || isInNest),
    isCharging: isHubLinked && isInNest && isDocked,
  };
}
