/*
 * Selects the probe's presence and its docking separately and lets each count only while the hub
 * is connected. A docked probe of an unreachable hub is therefore reported as neither connected
 * nor charging.
 */
import { useAppSelector } from '@/state/access/hooks';
import { isDockedSelector, isProbeHereSelector } from '@/state/device/docks';
import { isConnectedSelector } from '@/state/device/reachability';

/** How a hub's probe and the hub are together. */
export function useProbeLink(deviceId: string, probeAddress: string) {
  const probe = { deviceId, probeAddress };
  const isHubConnected = useAppSelector((state) => isConnectedSelector(state, { deviceId }));
  const isHere = useAppSelector((state) => isProbeHereSelector(state, probe));
  const isDocked = useAppSelector((state) => isDockedSelector(state, probe));
  return { isConnected: isHubConnected && isHere, isCharging: isHubConnected && isDocked };
}
