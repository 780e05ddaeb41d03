import { chooseTemperature, showTemperature } from './chooseTemperature';
import { FtoC } from './temperatureConversion';
import { TEMP_UNIT, type TempUnit } from './temperatureUnit';

/** Both in °F. */
export interface Bounds {
  min?: number;
  max?: number;
}

/** Between stored temperatures, which are Fahrenheit, and those that people read and type. */
export const makeTemperatureConverter = (
  unit: TempUnit | undefined,
  { min = -Infinity, max = Infinity }: Bounds,
) => ({
  toDisplayValue: (value: number) => (unit === TEMP_UNIT.CELSIUS ? FtoC(value) : value),
  /** Told also what was set before. */
  toStorageValue(shown: number, stored?: number) {
    // What reads beyond the bounds is refused by its validator, and doesn't quietly become another temperature.
    const isBeyond = shown < showTemperature(min, { unit }) || shown > showTemperature(max, { unit });
    return chooseTemperature({ stored, shown, unit, ...(!isBeyond && { min, max }) });
  },
});
