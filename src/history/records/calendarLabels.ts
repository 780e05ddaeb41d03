import { DAY_MS, dayOf } from '@/base/time/days';
import { i18n } from '@/i18n/i18n';
import { toTitle } from '@/i18n/toTitle';

/** A day in the phone's calendar, as the number of days since 1970. */
type PlainDate = number;

/** With a time zone: without one nobody knows which day it was here. */
const INSTANT = /^\d{4}-\d\d-\d\dT.+(Z|[+-]\d\d(:?\d\d)?)$/i;

/** The day on which something was here; null for what is no time. */
export function parseToPlainDate(time: string | Date | undefined): PlainDate | null {
  if (typeof time === 'string' && !INSTANT.test(time)) return null;
  const day = dayOf(time ?? Number.NaN);
  return Number.isNaN(day) ? null : day;
}

/** Weeks begin on Monday, and the first of January 1970 was a Thursday. */
const getWeek = (day: PlainDate) => Math.floor((day + 3) / 7);

export const isSameWeek = (first: PlainDate, second: PlainDate): boolean =>
  getWeek(first) === getWeek(second);

function toMidnight(day: PlainDate): Date {
  const date = new Date(day * DAY_MS);
  return new Date(date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate());
}

/** The cloud dates cooks, and the phone's clock may be behind its. */
const CLOCK_TOLERANCE_MS = 3_600_000;

/** "today", "Tuesday", "Last Friday" or "Dec 2025"; empty for what is no time. */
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

/** The sections come as their first items do. What has no date is left out. */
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
