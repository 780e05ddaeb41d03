import { createSelector } from '@/state/access/createSelector';
import type { DeviceRootState } from './baseSelectors';
import { accessoriesProbesSelector } from './probeSelectors';
import { deviceRegisteredListSelector } from './selectors';
import type { ProbeRecord } from './types';

/**
 * Returns the probes that are registered with a hub, sorted by number. Each reading of any probe creates a new list, so
 * views should compare the items (`shallowEqual`).
 */
export const getRegisteredProbes = createSelector(
  [
    accessoriesProbesSelector,
    (state: DeviceRootState, hub: { deviceId: string }) => deviceRegisteredListSelector(state, hub),
  ],
  (probes, addresses): readonly ProbeRecord[] =>
    addresses
      .flatMap<ProbeRecord>((address) => probes[address] ?? [])
      .sort((first, second) => (first.number ?? 0) - (second.number ?? 0)),
);
