/** Target temperatures for a cook with a probe, in °F. Also used for ovens with a probe. */
export const THERMOMETER_TEMPERATURE_RANGE = { min: 75, max: 210, default: 145, granularity: 1 } as const;

/**
 * Returns the lowest target in °F that can be set for a running cook. It is never below the food's current temperature.
 */
export function getMinimumTarget(foodTemperature: number | undefined): number {
  const { min, max } = THERMOMETER_TEMPERATURE_RANGE;
  return Math.min(max, Math.max(min, Math.round(foodTemperature ?? min)));
}

/** Air temperatures in °F for which a hub can sound an alert. */
export const THERMOMETER_AMBIENT_ALERTS_RANGE = { min: 32, max: 572 } as const;
