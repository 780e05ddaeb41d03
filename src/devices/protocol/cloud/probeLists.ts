import { isWhole } from '@/cloud/soundLists';
import type { ProbeRecord } from '@/state/device/types';
import { asList } from './fields';

/** The addresses of the probes that a scan found, and of those among them that the oven knows. */
export function constructProbeData(probes: ProbeRecord[] | undefined) {
  return {
    scanned_probes: probes?.map(({ address }) => address),
    saved_probes: probes?.filter(({ is_saved }) => is_saved).map(({ address }) => address),
  };
}

/** A scan's result. Probes in an oven rest in no dock. */
export function handleProbes(data: { probes?: unknown }) {
  const probes: ProbeRecord[] = asList(data.probes);
  const found = { probes: probes.map((probe) => ({ ...probe, dock_number: 0 })) };
  // One that couldn't be read is still the oven's.
  return Array.isArray(data.probes) && !isWhole(data.probes)
    ? found
    : { ...found, ...constructProbeData(probes) };
}
