export const TEMP_UNIT = { FAHRENHEIT: 0, CELSIUS: 1 } as const;
export type TempUnit = (typeof TEMP_UNIT)[keyof typeof TEMP_UNIT];

let shown: TempUnit = TEMP_UNIT.FAHRENHEIT;

/** Told of the person's unit at start-up and on every change. */
export function setTemperatureUnit(name: string): void {
  shown = name === 'celsius' ? TEMP_UNIT.CELSIUS : TEMP_UNIT.FAHRENHEIT;
}

/** The unit in which temperatures are shown, for code that is no view and knows no settings. */
export function getShownTemperatureUnit(): TempUnit {
  return shown;
}
