import { shallowEqual } from 'react-redux';
import { useAppSelector } from '@/state/access/hooks';
import { accessoriesProbesSelector } from '@/state/device/probeSelectors';
import { deviceDockedListSelector } from '@/state/device/selectors';
import type { ProbeRecord } from '@/state/device/types';

/** The probes in the nests of a hub, as far as they are known. */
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

/** Their readings change nothing here. */
const shown = ['address', 'dock_number', 'number', 'registered', 'is_incompatible', 'model_variant'] as const;
const hasSameProbes = (a: readonly ProbeRecord[], b: readonly ProbeRecord[]) =>
  a.length === b.length &&
  a.every((probe, index) =>
    shallowEqual(
      shown.map((name) => probe[name]),
      shown.map((name) => b[index]?.[name]),
    ),
  );
