import { DAY_MS, getDayNumber } from '@/base/time/days';
import { i18n } from '@/i18n/i18n';
import { toTitle } from '@/i18n/toTitle';

/** A day in the phone's time zone, as the number of days since 1 January 1970. */
type PlainDate = number;

/** Matches a time with a time zone. Without a time zone, the day on the phone would be unknown. */
const INSTANT = /^\d{4}-\d\d-\d\dT.+(Z|[+-]\d\d(:?\d\d)?)$/i;

/** Returns the day of a time in the phone's time zone. Null if the time is invalid. */
export function parseToPlainDate(time: string | Date | undefined): PlainDate | null {
  if (typeof time === 'string' && !INSTANT.test(time)) return null;
  const day = getDayNumber(time ?? Number.NaN);
  return Number.isNaN(day) ? null : day;
}

/** Returns the number of the week that contains a day. Weeks begin on Monday, and day 0 was a Thursday. */
const getWeek = (day: PlainDate) => Math.floor((day + 3) / 7);

export const isSameWeek = (first: PlainDate, second: PlainDate): boolean =>
  getWeek(first) === getWeek(second);

function toMidnight(day: PlainDate): Date {
  const date = new Date(day * DAY_MS);
  return new Date(date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate());
}

/**
 * A cook that is at most this far in the future counts as today's: the cloud sets its date, and the phone's clock may
 * be slow.
 */
const CLOCK_TOLERANCE_MS = 3_600_000;

/** Returns a label such as "today", "Tuesday", "Last Friday" or "Dec 2025". Empty if the time is invalid. */
export function getCalendarLabel(time: string | Date | undefined, now = Date.now()): string {
  const date = parseToPlainDate(time);
  const today = parseToPlainDate(new Date(now));
  if (date === null || today === null) return '';
  const isJustNow = date > today && Number(new Date(time ?? now)) - now < CLOCK_TOLERANCE_MS;
  const day = isJustNow ? today : date;
  if (today - day <= 1) return i18n.t('calendar.relativeDay', { val: day - today });
  const values = { date: toMidnight(day) };
  if (isSameWeek(day, today)) return i18n.t('calendar.thisWeekday', values);
  return i18n.t(isSameWeek(day, today - 7) ? 'calendar.lastWeekday' : 'calendar.monthYear', values);
}

export interface HistorySection<Item> {
  title: string;
  data: Item[];
}

/** Groups items by the labels of their dates. The order of the items stays. Items without a valid date are left out. */
export function groupCookingHistoryByDate<Item extends { created_at?: string }>(
  items: readonly Item[] = [],
  now = Date.now(),
): HistorySection<Item>[] {
  const sections = new Map<string, Item[]>();
  for (const item of items) {
    const title = toTitle(getCalendarLabel(item.created_at, now));
    if (!title) continue;
    const section = sections.get(title);
    if (section) section.push(item);
    else sections.set(title, [item]);
  }
  return [...sections].map(([title, data]) => ({ title, data }));
}
