import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { toShownTemperature, toStoredTemperature } from '@/base/toStoredTemperature';

interface Wheel {
  /** `min`, `max` and `increment` are in °F. */
  min: number;
  max: number;
  increment: number;
  /** Unit in which the wheel shows the temperatures. */
  unit: TempUnit;
}

/**
 * Returns the items of a wheel for a temperature that the app stores in °F. Also returns functions that convert between
 * the stored and the displayed temperature.
 */
export function getTemperatureWheel({ min, max, increment, unit }: Wheel) {
  const show = (stored: number) => toShownTemperature(stored, { unit });
  const step = unit === TEMP_UNIT.CELSIUS ? Math.max(1, Math.round((increment * 5) / 9)) : increment;
  return {
    items: { min: show(min), max: show(max), increment: step, tempUnit: unit },
    show,
    read: (shown: number, stored: number) => toStoredTemperature({ stored, shown, unit, min, max }),
  };
}
