import { FtoC } from './temperatureConversion';
import { TEMP_UNIT, type TempUnit } from './temperatureUnit';
import { toShownTemperature, toStoredTemperature } from './toStoredTemperature';

/** Limits in °F. */
export interface Bounds {
  min?: number;
  max?: number;
}

/** Converts between stored temperatures (°F) and those that the user reads and types. */
export const makeTemperatureConverter = (
  unit: TempUnit | undefined,
  { min = -Infinity, max = Infinity }: Bounds,
) => ({
  toDisplayValue: (value: number) => (unit === TEMP_UNIT.CELSIUS ? FtoC(value) : value),
  /**
   * Returns the temperature to store. If the shown value hasn't changed, this is `stored`, the previous temperature.
   */
  toStorageValue(shown: number, stored?: number) {
    // Don't limit a value outside the range. The field's validator rejects it, so that it doesn't silently change.
    const isBeyond = shown < toShownTemperature(min, { unit }) || shown > toShownTemperature(max, { unit });
    return toStoredTemperature({ stored, shown, unit, ...(!isBeyond && { min, max }) });
  },
});
