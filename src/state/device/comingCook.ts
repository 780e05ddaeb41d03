import { getRemovalTemp } from '@/base/catalogue/heatRemoval';
import type { DeviceRootState } from './baseSelectors';
import { probeInternalTempSelector } from './probeSelectors';

/** A cook that a hub is about to begin, as it is told that. Temperatures are in °F. */
export interface ComingCook {
  probe_address?: string | undefined;
  target_temp?: number | undefined;
  /** Where the food leaves the heat before its target. */
  remove_temp?: number | undefined;
}

/** Whether a probe reads what its food is yet to get. It can't be in raw food then, and its hub would call at once. */
export function isStillHotSelector(
  state: DeviceRootState,
  { probe_address: probeAddress, target_temp: target, remove_temp: removal }: ComingCook,
): boolean {
  const aim = getRemovalTemp({ removal, target }) || Number.POSITIVE_INFINITY;
  return (probeInternalTempSelector(state, { probeAddress }) ?? 0) >= aim;
}
