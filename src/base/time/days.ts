export const DAY_MS = 86_400_000;

/** Returns the day in the phone's calendar, as the number of days since 1970. NaN if the time is invalid. */
export function getDayNumber(time: Date | string | number): number {
  const date = new Date(time);
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / DAY_MS;
}
