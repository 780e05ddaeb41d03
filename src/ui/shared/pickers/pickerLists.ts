/** The wheels' items: whole numbers as texts, in rising order. */
export function createArrayNumber(start: number, end: number, step: number): string[] {
  // A step that leads nowhere would never end.
  const count = step > 0 ? Math.floor((end - start) / step) + 1 : 1;
  return Array.from({ length: Math.max(0, count) }, (_, index) => String(start + index * step));
}

/** The whole hours up to a duration in minutes. They begin at 0, whatever the least is: it may lie within an hour. */
export const generatePickerHoursArray = (_min: number, max: number): string[] =>
  createArrayNumber(0, Math.floor(max / 60), 1);

/** The minutes of an hour, or those up to a maximum (in minutes) that is shorter. */
export const generatePickerMinutesArray = (max: number, increment: number): string[] =>
  createArrayNumber(0, Math.min(max, 59), increment);

/** Puts a value that lies between two steps, or above the last, on the wheel, so that the wheel shows what is set. */
export function includeValue(items: readonly string[], value: number | undefined): readonly string[] {
  if (value === undefined || !Number.isInteger(value) || items.includes(String(value))) return items;
  const below = items.filter((item) => Number(item) < value);
  return below.length > 0 ? [...below, String(value), ...items.slice(below.length)] : items;
}
