import { TEMP_UNIT, type TempUnit } from './temperatureUnit';

/** Whole degrees unless told otherwise, ready to stand beside a degree sign. */
export function roundDegrees(value: number, decimals: number): number {
  const scale = 10 ** decimals;
  // The sum turns -0 into 0.
  return Math.round(value * scale) / scale + 0;
}

export function FtoC(fahrenheit: number, decimals = 0): number {
  return roundDegrees(((fahrenheit - 32) * 5) / 9, decimals);
}

export function CtoF(celsius: number, decimals = 0): number {
  return roundDegrees((celsius * 9) / 5 + 32, decimals);
}

interface ShownTemperature {
  /** In Fahrenheit. */
  temp: number;
  /** The unit to show it in. */
  tempUnit: TempUnit | undefined;
  shouldShowUnit?: boolean;
  decimalPlaces?: number;
  /** The step between two values that are shown. */
  roundBy?: number;
}

/** `145°F`, or `63°C`. */
export function formatTemperature({
  temp,
  tempUnit,
  shouldShowUnit = true,
  decimalPlaces = 0,
  roundBy,
}: ShownTemperature): string {
  const isCelsius = tempUnit === TEMP_UNIT.CELSIUS;
  const exact = isCelsius ? ((temp - 32) * 5) / 9 : temp;
  const value = round(roundBy ? Math.round(exact / roundBy) * roundBy : exact, decimalPlaces);
  return `${value.toFixed(decimalPlaces)}${shouldShowUnit ? `°${isCelsius ? 'C' : 'F'}` : ''}`;
}
