/** Creates the items of a wheel: whole numbers as texts, in rising order. */
export function createArrayNumber(start: number, end: number, step: number): string[] {
  // If the step isn't positive, return only the first item. Otherwise the list would never end.
  const count = step > 0 ? Math.floor((end - start) / step) + 1 : 1;
  return Array.from({ length: Math.max(0, count) }, (_, index) => String(start + index * step));
}

/**
 * Returns the items of a wheel for hours. `max` is in minutes. The hours always start at 0, because the minimum may be
 * less than an hour.
 */
export const generatePickerHoursArray = (_min: number, max: number): string[] =>
  createArrayNumber(0, Math.floor(max / 60), 1);

/** Returns the items of a wheel for minutes: 0 to 59, or less if `max` (in minutes) is lower. */
export const generatePickerMinutesArray = (max: number, increment: number): string[] =>
  createArrayNumber(0, Math.min(max, 59), increment);

/**
 * Adds the current setting to the items of a wheel, so that the wheel can show it. It may be between two steps or above
 * the last one.
 */
export function includeValue(items: readonly string[], value: number | undefined): readonly string[] {
  if (value === undefined || !Number.isInteger(value) || items.includes(String(value))) return items;
  const below = items.filter((item) => Number(item) < value);
  return below.length > 0 ? [...below, String(value), ...items.slice(below.length)] : items;
}
