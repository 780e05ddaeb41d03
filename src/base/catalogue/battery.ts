import { LOW_BATTERY_THRESHOLD } from './probes';
import { BatteryStatus } from './statusCodes';

/** How many minutes a full battery lasts. */
export const HUB_MAX_TIME = 30 * 60;
export const PROBE_MAX_TIME = 24 * 60;

interface BatteryQuestion {
  /** Percent. */
  batteryLevel: number | undefined;
  /** Seconds; without it any battery does that isn't low. */
  cookingTime?: number;
  hubBatteryStatus?: number;
  type: 'hub' | 'probe';
}

/** Cooks take longer than they are planned, short ones by more. */
function getReserve(minutes: number): number {
  if (minutes <= 120) return 2;
  return minutes <= 480 ? 1.5 : 1.25;
}

/** Whether the battery lasts for the cook. */
export function hasEnoughBattery({
  batteryLevel,
  cookingTime,
  hubBatteryStatus,
  type,
}: BatteryQuestion): boolean {
  if (type === 'hub' && hubBatteryStatus === BatteryStatus.Charging) return true;
  if (batteryLevel === undefined) return false;
  if (!cookingTime) return batteryLevel > LOW_BATTERY_THRESHOLD;
  const minutes = cookingTime / 60;
  const fullTime = type === 'hub' ? HUB_MAX_TIME : PROBE_MAX_TIME;
  return (batteryLevel / 100) * fullTime >= getReserve(minutes) * minutes;
}
