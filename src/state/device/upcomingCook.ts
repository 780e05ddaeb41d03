import { getRemovalTemp } from '@/base/catalogue/heatRemoval';
import type { DeviceRootState } from './baseSelectors';
import { probeInternalTempSelector } from './probeSelectors';

/** A cook that a hub is about to start. Temperatures are in °F. */
export interface UpcomingCook {
  probe_address?: string | undefined;
  target_temp?: number | undefined;
  /** Temperature at which the food comes off the heat, if it is below the target. */
  remove_temp?: number | undefined;
}

/**
 * Whether a probe already reads the temperature at which its food should come off the heat. Raw food can't be that hot,
 * so the probe isn't in it yet, and the hub would alert at once.
 */
export function isProbeTooHotSelector(
  state: DeviceRootState,
  { probe_address: probeAddress, target_temp: target, remove_temp: removal }: UpcomingCook,
): boolean {
  const aim = getRemovalTemp({ removal, target }) || Number.POSITIVE_INFINITY;
  return (probeInternalTempSelector(state, { probeAddress }) ?? 0) >= aim;
}
