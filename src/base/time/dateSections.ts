import { simplePluralizeWord } from '@/base/text';
import { DAY_MS, getDayNumber } from '@/base/time/days';
import { isValidDateInput } from '@/base/time/timestamps';

/*
 * Groups a list of dated items, newest first, under headings like "today" or "Mar 2026". Days are whole numbers in the
 * phone's calendar, so that days of 23 or 25 hours are handled correctly.
 */

type Period = 'week' | 'month' | 'year';
type TitleType = 'relative' | 'absolute';

interface DateSection<T> {
  title: string;
  data: T[];
}

interface DatedList<T> {
  data: readonly T[];
  /** Name of the field with an item's date. */
  dateField: keyof NonNullable<T>;
  isDataValid?: (item: NonNullable<T>) => boolean;
  /** Age in days at which the last section begins. This section also contains everything older. */
  finalBucketDays?: number;
  now?: number;
}

interface PeriodOptions<T> extends DatedList<T> {
  period: Period;
  titleType?: TitleType;
}

interface CompositeOptions<T> extends DatedList<T> {
  includeToday?: boolean;
  /** Only works together with `includeToday`. */
  includeYesterdayWithToday?: boolean;
  includeThisWeek?: boolean;
  bucketByWeek?: boolean;
  bucketByMonth?: boolean;
  bucketByYear?: boolean;
  titleTypes?: Partial<Record<Period, TitleType>>;
}

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

function startOf(period: Period, day: number): number {
  const date = new Date(day * DAY_MS);
  if (period === 'week') return day - date.getUTCDay();
  if (period === 'month') return day - date.getUTCDate() + 1;
  return Date.UTC(date.getUTCFullYear(), 0, 1) / DAY_MS;
}

export function ordinal(day: number): string {
  const suffix = day > 10 && day < 14 ? undefined : ['th', 'st', 'nd', 'rd'][day % 10];
  return `${day}${suffix ?? 'th'}`;
}

function absoluteTitle(period: Period, firstDay: number): string {
  const date = new Date(firstDay * DAY_MS);
  const [month, year] = [MONTHS[date.getUTCMonth()], date.getUTCFullYear()];
  if (period === 'week') return `week of ${month} ${ordinal(date.getUTCDate())} ${year}`;
  return period === 'month' ? `${month} ${year}` : String(year);
}

function titleOf(
  type: TitleType | undefined,
  period: Period,
  firstDay: number,
  count: number,
  isLast: boolean,
) {
  if (type === 'relative') {
    return `${isLast ? 'more than ' : ''}${count} ${simplePluralizeWord(period, count)} ago`;
  }
  return type === 'absolute' ? absoluteTitle(period, firstDay) + (isLast ? ' or earlier' : '') : '';
}

/** Returns a function that returns the day of an item. The day is undefined if the item should be left out. */
function dayReader<T>({ dateField, isDataValid }: DatedList<T>) {
  return (item: T): number | undefined => {
    const date = item?.[dateField];
    if (item == null || !isValidDateInput(date) || isDataValid?.(item) === false) return undefined;
    const day = getDayNumber(date);
    return Number.isNaN(day) ? undefined : day;
  };
}

/**
 * Returns one section for each period, from the current one back to that of the oldest item. Periods without items are
 * included. `hasRemainingData` is true if the section at `finalBucketDays` was reached. This section also contains
 * everything older.
 */
export function bucketDataByPeriod<T>(options: PeriodOptions<T>) {
  const { data, finalBucketDays, titleType, period, now = Date.now() } = options;
  const readDay = dayReader(options);
  const today = getDayNumber(now);
  const limit = finalBucketDays ? startOf(period, today - finalBucketDays) : Number.NEGATIVE_INFINITY;
  const sections: DateSection<T>[] = [];
  let current: DateSection<T> | undefined;
  let firstDay = Number.POSITIVE_INFINITY;

  for (const item of data) {
    const day = readDay(item);
    if (day === undefined) continue;
    while (!current || (day < firstDay && firstDay > limit)) {
      firstDay = startOf(period, current ? firstDay - 1 : today);
      const title = titleOf(titleType, period, firstDay, sections.length + 1, firstDay <= limit);
      current = { title, data: [] };
      sections.push(current);
    }
    current.data.push(item);
  }
  return { sections, hasRemainingData: firstDay <= limit };
}

/**
 * Groups by day first, then by week, month and year, depending on the options. Each item is in one section. Empty
 * sections are left out.
 */
export function bucketDataComposite<T>(options: CompositeOptions<T>): DateSection<T>[] {
  const { finalBucketDays, titleTypes, now = Date.now() } = options;
  const readDay = dayReader(options);
  const today = getDayNumber(now);
  const sections: DateSection<T>[] = [];
  let rest = options.data;

  const takeDays = (title: string, daysBack: number) => {
    const isOlder = (item: T) => today - (readDay(item) ?? today) > daysBack;
    const end = rest.findIndex(isOlder);
    const scanned = end < 0 ? rest : rest.slice(0, end);
    sections.push({ title, data: scanned.filter((item) => readDay(item) !== undefined) });
    rest = end < 0 ? [] : rest.slice(end);
  };
  if (options.includeToday) takeDays('today', 0);
  if (options.includeToday && options.includeYesterdayWithToday) takeDays('yesterday', 1);
  if (options.includeThisWeek) takeDays('this week', 6);

  const requestedPeriods = {
    week: options.bucketByWeek,
    month: options.bucketByMonth,
    year: options.bucketByYear,
  };
  const periods = (['week', 'month', 'year'] as const).filter((period) => requestedPeriods[period]);
  periods.forEach((period, index) => {
    // Group by week only within the current month. A week that began in the previous month, and everything older, is
    // grouped by month. In the same way, items are grouped by month only within the current year.
    const coarser = periods[index + 1];
    const bucketed = bucketDataByPeriod({
      ...options,
      data: rest,
      period,
      titleType: titleTypes?.[period],
      finalBucketDays: coarser ? today - startOf(coarser, today) + 1 : finalBucketDays,
      now,
    });
    const handedOn = coarser && bucketed.hasRemainingData ? bucketed.sections.pop() : undefined;
    sections.push(...bucketed.sections);
    rest = handedOn?.data ?? [];
  });
  return sections.filter((section) => section.data.length > 0);
}
