export const DEFAULT_MAX_DIGITS = 3;

/** Converts a value between the unit in which the app stores it and the unit in which the user types it. */
export interface ValueConverter {
  toDisplayValue: (value: number) => number;
  /**
   * Converts a typed value. `stored` is the previous value: it is returned unchanged if it would be displayed as the
   * typed value.
   */
  toStorageValue: (value: number, stored?: number) => number;
}

const unchanged = (value: number) => value;
export const defaultValueConverter: ValueConverter = { toDisplayValue: unchanged, toStorageValue: unchanged };

/** For times that are stored in seconds and typed in whole minutes. */
export const minutesConverter: ValueConverter = {
  toDisplayValue: unchanged,
  toStorageValue: (shown, stored) =>
    stored !== undefined && Math.round(stored / 60) * 60 === shown ? stored : shown,
};

export const trimDigits = (digits: string): string => digits.replace(/^0+/, '');

export function appendDigit(digits: string, digit: string, maxDigits: number): string {
  const trimmed = trimDigits(digits);
  return trimmed.length >= maxDigits ? trimmed : trimmed + digit;
}

export const removeLastDigit = (digits: string): string => digits.slice(0, -1);
export const getNumberFromDigitsString = (digits: string): number => Number(digits);
export const getDigitsStringFromNumber = (value: number): string => String(value);

/**
 * Splits a typed time into its hours and the two digits of its minutes. The last digit that the user types is the ones
 * of the minutes, as on a microwave oven.
 */
export function getTimeDigitsByPlace(digits: string): [hours: string, tens: string, ones: string] {
  const padded = digits.padStart(3, '0');
  return [padded.slice(0, -2), padded.slice(-2, -1), padded.slice(-1)];
}

export function getDigitsStringFromSeconds(seconds: number): string {
  const minutes = Math.round(Math.round(seconds) / 60);
  return `${Math.floor(minutes / 60)}${String(minutes % 60).padStart(2, '0')}`;
}

export function getSecondsFromDigitsString(digits: string): number {
  const [hours, tens, ones] = getTimeDigitsByPlace(digits);
  return Number(hours) * 3600 + Number(tens + ones) * 60;
}

export const isInRange = (value: number, min: number, max: number): boolean => value >= min && value <= max;

export const isValidRange = (bottom: number, top: number, min: number, max: number): boolean =>
  bottom < top && isInRange(bottom, min, max) && isInRange(top, min, max);

/**
 * Returns where the filled part of a range's bar starts and how wide it is, in percent of the bar. An invalid range
 * fills nothing.
 */
export function calculateBarFillDimensions(
  bottom: number | undefined,
  top: number | undefined,
  min: number,
  max: number,
): { leftPercent: number; widthPercent: number } {
  const [from, to] = [bottom ?? min, top ?? max];
  const isEmpty = bottom === undefined && top === undefined;
  if (isEmpty || !isValidRange(from, to, min, max)) return { leftPercent: 0, widthPercent: 0 };
  const percentOf = (value: number) => ((value - min) / (max - min)) * 100;
  return { leftPercent: percentOf(from), widthPercent: percentOf(to) - percentOf(from) };
}
