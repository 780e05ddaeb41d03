import { CtoF, FtoC } from './temperatureConversion';
import { TEMP_UNIT, type TempUnit } from './temperatureUnit';

/** How a control shows stored temperatures, which are in °F. */
interface Scale {
  /** Fahrenheit while none is known. */
  unit: TempUnit | undefined;
  /** Of a wheel, in that unit. */
  step?: number;
}

/** A stored temperature as a control shows it: in whole steps of the unit that people read. */
export function showTemperature(stored: number, { unit, step = 1 }: Scale): number {
  const exact = unit === TEMP_UNIT.CELSIUS ? FtoC(stored, 6) : stored;
  return Math.round(exact / step) * step + 0;
}

interface Choice extends Scale {
  /** What was set before; nothing where nothing was. */
  stored?: number;
  /** What people have chosen, as the control shows it. */
  shown: number;
  /** In °F, as are all stored temperatures. */
  min?: number;
  max?: number;
}

/**
 * What to store of a chosen temperature. One that reads as before stays as it is: 350 °F read 177 °C, which are 351 °F,
 * and nobody has changed anything. Any other may lie a little beyond the bound that it reads like.
 */
export function chooseTemperature({
  stored,
  shown,
  min = -Infinity,
  max = Infinity,
  ...scale
}: Choice): number {
  const isUnchanged = stored !== undefined && showTemperature(stored, scale) === shown;
  const converted = scale.unit === TEMP_UNIT.CELSIUS ? CtoF(shown) : shown;
  // The upper bound of a removal is its target, which counts most.
  return Math.min(max, isUnchanged ? stored : Math.max(min, converted));
}
