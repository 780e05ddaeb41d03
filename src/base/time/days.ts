export const DAY_MS = 86_400_000;

/** The day in the phone's calendar, as the number of days since 1970; not a number for what is no time. */
export function dayOf(time: Date | string | number): number {
  const date = new Date(time);
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / DAY_MS;
}
