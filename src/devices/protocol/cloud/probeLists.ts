import { isCompleteList } from '@/cloud/removeNulls';
import type { ProbeRecord } from '@/state/device/types';
import { asList } from './fields';

/** Returns the addresses of the probes that a scan found, and of those that the oven has saved. */
export function constructProbeData(probes: ProbeRecord[] | undefined) {
  return {
    scanned_probes: probes?.map(({ address }) => address),
    saved_probes: probes?.filter(({ is_saved }) => is_saved).map(({ address }) => address),
  };
}

/** Converts the result of a scan. Probes in an oven have no dock. */
export function handleProbes(data: { probes?: unknown }) {
  const probes: ProbeRecord[] = asList(data.probes);
  const found = { probes: probes.map((probe) => ({ ...probe, dock_number: 0 })) };
  // Don't update the lists if an entry is unreadable: that probe still belongs to the oven.
  return Array.isArray(data.probes) && !isCompleteList(data.probes)
    ? found
    : { ...found, ...constructProbeData(probes) };
}
