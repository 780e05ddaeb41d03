import { hasEnoughBattery } from '@/base/catalogue/battery';
import type { ClickEventParams } from '@/platform/analytics/types';
import type { ProbeRecord } from '@/state/device/types';

export const OVEN_PROBES = 'oven_probe_interconnectivity';

/** The order in which probes are offered: free before in use, and charged before empty. */
function getRank({ address = '', battery_level: batteryLevel }: ProbeRecord, inUse: readonly string[]) {
  return Number(inUse.includes(address)) * 2 + Number(!hasEnoughBattery({ batteryLevel, type: 'probe' }));
}

/** The order in which an oven's probes are offered. The one that was chosen before comes first, found or not. */
export function sortNearbyProbes(
  found: readonly ProbeRecord[],
  { inUse, initial }: { inUse: readonly string[]; initial?: ProbeRecord },
): ProbeRecord[] {
  const sorted = [...found].sort((first, second) => getRank(first, inUse) - getRank(second, inUse));
  return initial ? [initial, ...sorted.filter(({ address }) => address !== initial.address)] : sorted;
}

interface Impression {
  probeCount: number;
  /** Nothing was found for a while. */
  showEmptyState: boolean;
  hasNoRegisteredProbes: boolean;
  analyticsComponentContent?: string;
}

function getImpressionType({ probeCount, showEmptyState, hasNoRegisteredProbes }: Impression) {
  if (probeCount > 0) return 'probe_list';
  if (showEmptyState) return 'no_probe_found';
  return hasNoRegisteredProbes ? 'no_registered_probe' : 'searching_for_probes';
}

/** What analytics learns of the list that somebody sees. */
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
