/*
 * Derives from the store whether a hub's probe is connected and whether it is charging. Both are
 * false while the hub itself is disconnected, whatever is stored about the probe and its dock.
 */
import { useAppSelector } from '@/state/access/hooks';
import { isDockedSelector, isProbeAtHubSelector } from '@/state/device/docks';
import { isConnectedSelector } from '@/state/device/reachability';

export function useProbeConnection(deviceId: string, probeAddress: string) {
  const probe = { deviceId, probeAddress };
  const isHubConnected = useAppSelector((state) => isConnectedSelector(state, { deviceId }));
  const isHere = useAppSelector((state) => isProbeAtHubSelector(state, probe));
  const isDocked = useAppSelector((state) => isDockedSelector(state, probe));
  return { isConnected: isHubConnected && isHere, isCharging: isHubConnected && isDocked };
}
