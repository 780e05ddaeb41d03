import { chooseTemperature, showTemperature } from '@/base/chooseTemperature';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';

interface Wheel {
  /** Both in °F, as is the increment. */
  min: number;
  max: number;
  increment: number;
  /** In which people read the wheel. */
  unit: TempUnit;
}

/** What stands on a wheel of stored temperatures, and what its places stand for. */
export function getTemperatureWheel({ min, max, increment, unit }: Wheel) {
  const show = (stored: number) => showTemperature(stored, { unit });
  const step = unit === TEMP_UNIT.CELSIUS ? Math.max(1, Math.round((increment * 5) / 9)) : increment;
  return {
    items: { min: show(min), max: show(max), increment: step, tempUnit: unit },
    show,
    read: (shown: number, stored: number) => chooseTemperature({ stored, shown, unit, min, max }),
  };
}
