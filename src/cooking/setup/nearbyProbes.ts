import { hasEnoughBattery } from '@/base/catalogue/battery';
import type { ClickEventParams } from '@/platform/analytics/types';
import type { ProbeRecord } from '@/state/device/types';

export const OVEN_PROBES = 'oven_probe_interconnectivity';

/** Rank for sorting: free probes before those in use, then charged ones before empty ones. */
function getRank({ address = '', battery_level: batteryLevel }: ProbeRecord, inUse: readonly string[]) {
  return Number(inUse.includes(address)) * 2 + Number(!hasEnoughBattery({ batteryLevel, type: 'probe' }));
}

/** Sorts the probes that an oven offers. The previously chosen one comes first, even if the oven hasn't found it. */
export function sortNearbyProbes(
  found: readonly ProbeRecord[],
  { inUse, initial }: { inUse: readonly string[]; initial?: ProbeRecord },
): ProbeRecord[] {
  const sorted = [...found].sort((first, second) => getRank(first, inUse) - getRank(second, inUse));
  return initial ? [initial, ...sorted.filter(({ address }) => address !== initial.address)] : sorted;
}

interface Impression {
  probeCount: number;
  /** Whether the drawer says that no probe was found. */
  showEmptyState: boolean;
  hasNoRegisteredProbes: boolean;
  analyticsComponentContent?: string;
}

function getImpressionType({ probeCount, showEmptyState, hasNoRegisteredProbes }: Impression) {
  if (probeCount > 0) return 'probe_list';
  if (showEmptyState) return 'no_probe_found';
  return hasNoRegisteredProbes ? 'no_registered_probe' : 'searching_for_probes';
}

/** Analytics parameters for the list that the user sees. */
export function getImpressionParams(impression: Impression) {
  const type = getImpressionType(impression);
  const { probeCount, analyticsComponentContent } = impression;
  return {
    feature_code: OVEN_PROBES,
    component_name: 'probe_detected_drawer',
    component_content: analyticsComponentContent,
    extra_attributes: type === 'probe_list' ? { type, probe_count: probeCount } : { type },
  } satisfies ClickEventParams;
}
