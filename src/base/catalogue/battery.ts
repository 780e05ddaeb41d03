import { LOW_BATTERY_THRESHOLD } from './probes';
import { BatteryStatus } from './statusCodes';

/** Running time of a full battery, in minutes. */
export const HUB_MAX_TIME = 30 * 60;
export const PROBE_MAX_TIME = 24 * 60;

interface BatteryCheck {
  /** In percent. */
  batteryLevel: number | undefined;
  /** Length of the cook in seconds. If undefined, any battery that isn't low is sufficient. */
  cookingTime?: number;
  hubBatteryStatus?: number;
  type: 'hub' | 'probe';
}

/**
 * Returns the factor by which the battery must outlast the planned cooking time. Cooks often take longer than planned,
 * short ones most of all.
 */
function getReserve(minutes: number): number {
  if (minutes <= 120) return 2;
  return minutes <= 480 ? 1.5 : 1.25;
}

export function hasEnoughBattery({
  batteryLevel,
  cookingTime,
  hubBatteryStatus,
  type,
}: BatteryCheck): boolean {
  if (type === 'hub' && hubBatteryStatus === BatteryStatus.Charging) return true;
  if (batteryLevel === undefined) return false;
  if (!cookingTime) return batteryLevel > LOW_BATTERY_THRESHOLD;
  const minutes = cookingTime / 60;
  const fullTime = type === 'hub' ? HUB_MAX_TIME : PROBE_MAX_TIME;
  return (batteryLevel / 100) * fullTime >= getReserve(minutes) * minutes;
}
