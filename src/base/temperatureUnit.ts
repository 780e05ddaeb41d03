export const TEMP_UNIT = { FAHRENHEIT: 0, CELSIUS: 1 } as const;
export type TempUnit = (typeof TEMP_UNIT)[keyof typeof TEMP_UNIT];

let shown: TempUnit = TEMP_UNIT.FAHRENHEIT;

/** Sets the temperature unit that the user has chosen. Called at start-up and after every change. */
export function setTemperatureUnit(name: string): void {
  shown = name === 'celsius' ? TEMP_UNIT.CELSIUS : TEMP_UNIT.FAHRENHEIT;
}

/** Returns the unit in which temperatures are shown. For code without access to the settings. */
export function getShownTemperatureUnit(): TempUnit {
  return shown;
}
