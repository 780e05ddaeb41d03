/** What people change of a hub's running cook, one at a time. Temperatures are in °F; 0 takes a rest or an alert away. */
export type HubCookChange =
  /** Whether the temperature at which the food comes off the heat goes along. */
  | { targetTemp: number; isRemovalAdjusted: boolean }
  | { removeTemp: number }
  | { restSec: number }
  | { ambientRise: number; ambientDrop: number };

/** What people have changed of a cook, and its hub doesn't have yet. */
export interface CookWish {
  targetTemp?: number;
  removeTemp?: number;
  restSec?: number;
  ambientRise?: number;
  ambientDrop?: number;
}
