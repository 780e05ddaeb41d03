import type { DeviceRootState } from './baseSelectors';
import { accessoriesProbesSelector } from './probeSelectors';
import { deviceRegisteredListSelector } from './selectors';
import type { ProbeRecord } from './types';

/** A hub's own probes, by number. Makes a new list each time: compare it by items. */
export function getRegisteredProbes(
  state: DeviceRootState,
  { deviceId }: { deviceId: string },
): ProbeRecord[] {
  const probes = accessoriesProbesSelector(state);
  return deviceRegisteredListSelector(state, { deviceId })
    .flatMap<ProbeRecord>((address) => probes[address] ?? [])
    .sort((first, second) => (first.number ?? 0) - (second.number ?? 0));
}
