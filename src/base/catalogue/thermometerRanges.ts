/** What a probe can steer a cook to, in °F. Ovens with a probe have the same. */
export const THERMOMETER_TEMPERATURE_RANGE = { min: 75, max: 210, default: 145, granularity: 1 } as const;

/** The least that a running cook can still be steered to: food can't be cooked to less than it has. In °F. */
export function getLeastTarget(foodTemperature: number | undefined): number {
  const { min, max } = THERMOMETER_TEMPERATURE_RANGE;
  return Math.min(max, Math.max(min, Math.round(foodTemperature ?? min)));
}

/** The heat around the food for which a hub can sound an alarm, in °F. */
export const THERMOMETER_AMBIENT_ALERTS_RANGE = { min: 32, max: 572 } as const;
