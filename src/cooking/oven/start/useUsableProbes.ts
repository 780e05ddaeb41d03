/*
 * Narrows the scanned probes in two stages: the selector drops those that a process has taken,
 * then a memoised filter drops those with too little charge.
 */
import { useMemo } from 'react';
import { shallowEqual } from 'react-redux';
import { hasEnoughBattery } from '@/base/catalogue/battery';
import { useAppSelector } from '@/state/access/hooks';
import type { ProbeRecord } from '@/state/device/types';
import { isProbeTaken } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';

/** Returns the scanned probes that are free and sufficiently charged. */
export function useUsableProbes(scannedProbes: readonly ProbeRecord[]): ProbeRecord[] {
  // The filter builds a new array on each run, so shallowEqual compares the elements and keeps the
  // old array while the same probes remain.
  const freeProbes = useAppSelector((state) => {
    const processes = uniqueProcessesSelector(state);
    return scannedProbes.filter(({ address = '' }) => !isProbeTaken(processes, address));
  }, shallowEqual);
  return useMemo(
    () =>
      freeProbes.filter(({ battery_level }) =>
        hasEnoughBattery({ batteryLevel: battery_level, type: 'probe' }),
      ),
    [freeProbes],
  );
}
