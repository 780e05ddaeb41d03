/** When a thermometer's food is turned, comes off the heat and has rested. Temperatures are in °F. */

/** What the food is without a reading. */
export const USUAL_INITIAL_TEMPERATURE = 60;

/** How much of the way to where it comes off the heat the food has gone when it is turned. */
const FLIP_AT = 0.45;

/** No room and no fridge is this hot: food in such air is on the heat. */
export const HOT_AIR = 122;

/** A probe in another part of the food reads less than so much more or less. */
export const PLACES_DIFFER = 10;

/** Numbers that tell a hub when a rule begins to work: when the food is on the heat, and when it is off it. */
export const FIRST_TEMPERATURE_START = 10;
export const REST_START = 6;

/** Without a temperature of its own for it, food leaves the heat at its target. */
export const getRemovalTemp = <Temp>({ removal, target }: { removal: Temp; target: Temp }): Temp =>
  removal || target;

export const getFlipTemp = (removeAt: number, initial: number | undefined): number => {
  const from = initial || USUAL_INITIAL_TEMPERATURE;
  return from + FLIP_AT * (removeAt - from);
};

/** The same for food whose temperature is known only when the cook starts. */
export const getFlipFormula = (removeAt: number): string =>
  `expr(initial_temp + ${FLIP_AT} * (${removeAt} - initial_temp))`;
