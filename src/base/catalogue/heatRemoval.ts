/** Rules for when food with a probe is flipped, removed from the heat and rested. Temperatures are in °F. */

/** Assumed initial temperature of food whose probe hasn't reported one. */
export const USUAL_INITIAL_TEMPERATURE = 60;

/**
 * Food is flipped when it has covered this fraction of the way from its initial temperature to its removal temperature.
 */
const FLIP_AT = 0.45;

/** If the air around the food is at least this hot, the food counts as on the heat. No room or fridge is that hot. */
export const ON_HEAT_MIN_AIR_TEMPERATURE = 122;

/**
 * Smaller differences between two food temperatures are ignored, because readings from different parts of the food
 * vary.
 */
export const FOOD_READING_TOLERANCE = 10;

/**
 * Values of `trigger_start`, which tells a hub when an alert rule becomes active: on the heat, or after removal from
 * it.
 */
export const TRIGGER_START_ON_HEAT = 10;
export const TRIGGER_START_REST = 6;

/** Returns the temperature at which food leaves the heat. By default, this is the target. */
export const getRemovalTemp = <Temp>({ removal, target }: { removal: Temp; target: Temp }): Temp =>
  removal || target;

export const getFlipTemp = (removeAt: number, initial: number | undefined): number => {
  const from = initial || USUAL_INITIAL_TEMPERATURE;
  return from + FLIP_AT * (removeAt - from);
};

/** Returns the flip temperature as a formula, for food whose initial temperature isn't known until the cook starts. */
export const getFlipFormula = (removeAt: number): string =>
  `expr(initial_temp + ${FLIP_AT} * (${removeAt} - initial_temp))`;
