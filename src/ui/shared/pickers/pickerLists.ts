/** The wheels' items: whole numbers as texts, in rising order. */
export function createArrayNumber(start: number, end: number, step: number): string[] {
  // A step that leads nowhere would never end.
  const count = step > 0 ? Math.floor((end - start) / step) + 1 : 1;
  return Array.from({ length: Math.max(0, count) }, (_, index) => String(start + index * step));
}

/** The whole hours between two durations in minutes; "0" alone when there is no full hour. */
export const generatePickerHoursArray = (min: number, max: number): string[] =>
  createArrayNumber(Math.floor(min / 60), Math.floor(max / 60), 1);

/** The minutes of an hour, or those up to a maximum (in minutes) that is shorter. */
export const generatePickerMinutesArray = (max: number, increment: number): string[] =>
  createArrayNumber(0, Math.min(max, 59), increment);
