import { CtoF, FtoC } from './temperatureConversion';
import { TEMP_UNIT, type TempUnit } from './temperatureUnit';

/** How a control shows a stored temperature. Stored temperatures are in °F. */
interface Scale {
  /** Undefined counts as Fahrenheit. */
  unit: TempUnit | undefined;
  /** Step between the values of a wheel, in `unit`. */
  step?: number;
}

/** Returns a stored temperature as a control shows it, in whole steps of the user's unit. */
export function toShownTemperature(stored: number, { unit, step = 1 }: Scale): number {
  const exact = unit === TEMP_UNIT.CELSIUS ? FtoC(stored, 6) : stored;
  return Math.round(exact / step) * step + 0;
}

interface Choice extends Scale {
  /** Previous temperature in °F. Undefined if none was set. */
  stored?: number;
  /** Chosen temperature, as the control shows it. */
  shown: number;
  /** In °F. */
  min?: number;
  max?: number;
}

/**
 * Returns the temperature to store for a chosen one, in °F.
 * If the shown value hasn't changed, the stored temperature stays. For example, 350 °F is shown as 177 °C, which would
 * be converted to 351 °F. A changed value is kept within the limits, because it may round to slightly beyond them.
 */
export function toStoredTemperature({
  stored,
  shown,
  min = -Infinity,
  max = Infinity,
  ...scale
}: Choice): number {
  const isUnchanged = stored !== undefined && toShownTemperature(stored, scale) === shown;
  const converted = scale.unit === TEMP_UNIT.CELSIUS ? CtoF(shown) : shown;
  // If `min` is above `max`, use `max`. For the temperature at which food leaves the heat, `max` is the cook's target.
  return Math.min(max, isUnchanged ? stored : Math.max(min, converted));
}
