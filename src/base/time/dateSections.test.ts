/*
 * Checks how dated items are sorted into titled sections by their age. The current time and the
 * time zone are fixed, so that the expected titles don't depend on when or where the tests run.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { bucketDataByPeriod, bucketDataComposite } from './dateSections';

// A Thursday afternoon. Daylight saving time began on Sunday the 8th.
const now = Date.parse('2026-03-12T15:00:00-04:00');

// The time zone decides on which calendar day an item falls. Vitest runs the returned function
// after each test, which restores the environment.
beforeEach(() => {
  vi.stubEnv('TZ', 'America/New_York');
  return () => vi.unstubAllEnvs();
});

/**
 * Noon at -05:00 is 13:00 in daylight saving time, so an item stays on its day in both halves of
 * the year.
 */
const onDays = (...days: string[]) => days.map((day) => ({ at: `${day}T12:00:00-05:00` }));
/**
 * Reduces each section to its title and the month and day of its items. The order of sections
 * isn't compared, because `toEqual` ignores the order of keys.
 */
const summary = (sections: { title: string; data: { at: string }[] }[]) =>
  Object.fromEntries(sections.map(({ title, data }) => [title, data.map(({ at }) => at.slice(5, 10))]));

const activityList = {
  dateField: 'at',
  includeToday: true,
  includeYesterdayWithToday: true,
  includeThisWeek: true,
  bucketByWeek: true,
  bucketByMonth: true,
  bucketByYear: true,
  titleTypes: { week: 'relative', month: 'absolute', year: 'absolute' },
  now,
} as const;

test('sections of an activity list', () => {
  const days = ['2026-03-12', '2026-03-11', '2026-03-10', '2026-03-06', '2026-03-05', '2026-03-02'];
  const data = onDays(...days, '2026-02-28', '2026-02-03', '2026-01-01', '2025-12-31', '2023-05-05');
  // 03-06 is six days back and still in "this week", while 03-05 is seven days back and isn't.
  // 02-28 is only 12 days back, but goes under its month.
  expect(summary(bucketDataComposite({ ...activityList, data }))).toEqual({
    today: ['03-12'],
    yesterday: ['03-11'],
    'this week': ['03-10', '03-06'],
    '2 weeks ago': ['03-05', '03-02'],
    'Feb 2026': ['02-28', '02-03'],
    'Jan 2026': ['01-01'],
    '2025': ['12-31'],
    '2023': ['05-05'],
  });
});

test('"this week" is the last seven days, also across a weekend', () => {
  const monday = Date.parse('2026-07-20T15:00:00-04:00');
  const data = onDays('2026-07-17', '2026-07-13', '2026-07-12');
  expect(summary(bucketDataComposite({ ...activityList, data, now: monday }))).toEqual({
    'this week': ['07-17'],
    '2 weeks ago': ['07-13', '07-12'],
  });
});

test('items without a date and rejected items are left out, and don’t affect others', () => {
  const data = [{ at: 'soon' }, undefined, { at: null }, ...onDays('2026-03-12', '2026-03-12', '2026-03-11')];
  // Rejects the first of two items with the same date, so "today" must keep exactly one.
  const isDataValid = (item: object) => item !== data[3];
  expect(bucketDataComposite({ ...activityList, data, isDataValid })).toEqual([
    { title: 'today', data: [data[4]] },
    { title: 'yesterday', data: [data[5]] },
  ]);
});

test('the last period includes older items, and empty periods stay', () => {
  const data = onDays('2026-03-11', '2026-02-20', '2026-02-12', '2025-01-01');
  const list = { data, dateField: 'at', period: 'week', finalBucketDays: 28, now } as const;
  const relative = bucketDataByPeriod({ ...list, titleType: 'relative' });
  expect(relative.hasRemainingData).toBe(true);
  // Weeks begin on Sunday, and the current one counts as the first. 02-20 is 20 days back, but
  // lies in the fourth week, which began on 02-15.
  expect(summary(relative.sections)).toEqual({
    '1 week ago': ['03-11'],
    '2 weeks ago': [],
    '3 weeks ago': [],
    '4 weeks ago': ['02-20'],
    'more than 5 weeks ago': ['02-12', '01-01'],
  });
  const titles = bucketDataByPeriod({ ...list, titleType: 'absolute' }).sections.map(({ title }) => title);
  // The same five sections, named by their Sundays. The last one also takes the item from 2025,
  // hence "or earlier".
  expect(titles).toEqual([
    'week of Mar 8th 2026',
    'week of Mar 1st 2026',
    'week of Feb 22nd 2026',
    'week of Feb 15th 2026',
    'week of Feb 8th 2026 or earlier',
  ]);
});
