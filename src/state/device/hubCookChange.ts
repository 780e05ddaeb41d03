/** One change by the user to a hub's running cook. Temperatures are in °F. 0 removes a rest or an alert. */
export type HubCookChange =
  /** `isRemovalAdjusted`: whether the temperature at which the food comes off the heat changes with the target. */
  | { targetTemp: number; isRemovalAdjusted: boolean }
  | { removeTemp: number }
  | { restSec: number }
  | { ambientRise: number; ambientDrop: number };

/** The user's changes to a cook that its hub hasn't confirmed yet. */
export interface PendingCookChange {
  targetTemp?: number;
  removeTemp?: number;
  restSec?: number;
  ambientRise?: number;
  ambientDrop?: number;
}
