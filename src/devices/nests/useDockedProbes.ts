import { shallowEqual } from 'react-redux';
import { useAppSelector } from '@/state/access/hooks';
import { accessoriesProbesSelector } from '@/state/device/probeSelectors';
import { deviceDockedListSelector } from '@/state/device/selectors';
import type { ProbeRecord } from '@/state/device/types';

/** Returns the known probes in a hub's nests. */
export function useDockedProbes(deviceId: string) {
  const docked = useAppSelector((state) => {
    const probes = accessoriesProbesSelector(state);
    return deviceDockedListSelector(state, { deviceId }).flatMap<ProbeRecord>((address) => {
      const probe = probes[address];
      return probe ? { ...probe, address } : [];
    });
  }, hasSameProbes);
  return { docked, unregistered: docked.filter(({ registered }) => !registered) };
}

/** Fields that the views use. A change of other fields, such as a new reading, doesn't render them again. */
const shown = ['address', 'dock_number', 'number', 'registered', 'is_incompatible', 'model_variant'] as const;
const hasSameProbes = (a: readonly ProbeRecord[], b: readonly ProbeRecord[]) =>
  a.length === b.length &&
  a.every((probe, index) =>
    shallowEqual(
      shown.map((name) => probe[name]),
      shown.map((name) => b[index]?.[name]),
    ),
  );
