/*
 * Checks the calculations and texts behind the detail page of a past cook: how long its graph is
 * kept, whether to request the graph again, the range of the temperature axis, and the title,
 * subtitle and rows. The functions under test take plain values, so no page is rendered and no
 * store is needed. The text tests go through one helper, which builds a record from a model number
 * and its data and returns all three texts together.
 */
import { expect, test } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { Errors } from '@/base/errors';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { getHistoryAxis, getHistorySeries } from '@/history/graph/historySeries';
import type { CookRecord, HistoryData } from '@/history/records/historyData';
import { type CookGraphResults, type DetailRow, getAlertsTitle, getDetailRows } from './detailRows';
import { getDaysUntilGraphDeletion, getRetentionNotice, mayHaveMoreReadings } from './retention';
import { getRecordSubtitle, getRecordTitle } from './summary';

const [CELSIUS, FAHRENHEIT] = [TEMP_UNIT.CELSIUS, TEMP_UNIT.FAHRENHEIT];
const DAY_MS = 86_400_000;
/**
 * A fixed time works for the request tests because mayHaveMoreReadings compares the given
 * timestamps with each other and never reads the clock.
 */
const NOW = Date.parse('2026-07-01T18:00:00Z');
const hoursAgo = (hours: number) => new Date(NOW - hours * 3_600_000).toISOString();

test('the cloud deletes a graph after 180 days, and the page warns a month before', () => {
  const now = Date.now();
  // Begun days are not counted as past: 149.3 days round down to 149, which leaves 31, and 179.9
  // round down to 179, which leaves 1. The notice changes between 31 and 30, as 30 itself already
  // warns.
  const after = (days: number) => getDaysUntilGraphDeletion(new Date(now - days * DAY_MS).toISOString(), now);
  expect([149.3, 150, 179.9, 180].map(after)).toEqual([31, 30, 1, 0]);
  expect(getRetentionNotice(31).text).toContain('6 months');
  expect(getRetentionNotice(30).text).toBe('Graph and some session data will expire in 30 days.');
  expect(getRetentionNotice(1).text).toBe('Graph and some session data will expire in 1 day.');
});

test.each([
  ['has no graph yet', undefined, 4, 0, true],
  ['began recently', {}, 2, 0, true],
  ['is over', { time: [hoursAgo(4), hoursAgo(3.5)] }, 4, 0, false],
  ['ended recently', { time: [hoursAgo(9), hoursAgo(1)] }, 9, 0, true],
  ['continued overnight after the last request', { time: [hoursAgo(14), hoursAgo(10)] }, 14, 10, true],
  ['failed to load', { error: Errors.RequestFailed().promiseError }, 4, 0, true],
  ['had no measurements', { error: Errors.App.InvalidResponse().promiseError }, 4, 0, false],
])(
  'whether to request the graph of a cook that %s',
  (_, storedGraph, beganHoursAgo, requestedHoursAgo, isRequestExpected) => {
    // A 0 in the table means that the request was made at NOW, not that there was none. The limit
    // is three hours before the request. In the overnight case the request was 10 hours ago, so
    // the limit is 13 hours ago, and the last reading, 10 hours ago, is later than that.
    const [beganAt = 0, requestedAt = 0] = [beganHoursAgo, requestedHoursAgo].map((hours) =>
      Date.parse(hoursAgo(hours)),
    );
    expect(mayHaveMoreReadings(storedGraph as never, beganAt, requestedAt)).toBe(isRequestExpected);
  },
);

test('the axis has room for all measurements and for the target', () => {
  // The tip reaches 400 and all sensors are shown, yet no expected maximum below comes near 400:
  // only the internal and ambient readings stretch the axis.
  const createSeries = (internal: number[], ambient: number[]) =>
    getHistorySeries({
      times: [0, 5],
      readings: { internal, ambient, tip1: [20, 400] },
      showMultiSensor: true,
    });
  // The lowest reading is 150, less 10 is 140. The target of 210 is above the highest reading,
  // plus 20 is 230. Without the target, 200 plus 20 is 220.
  expect(getHistoryAxis(createSeries([150, 200], [180, 190]), 210)).toEqual({ min: 140, max: 230 });
  expect(getHistoryAxis(createSeries([150, 200], [180, 190]), undefined)).toEqual({ min: 140, max: 220 });
  // Without internal and ambient readings the fixed range is used, even though a target and tip
  // readings are given.
  expect(getHistoryAxis(createSeries([], []), 210)).toEqual({ min: 60, max: 100 });
});

const alerts = [
  { notification_id: 'out', notification_category: 0, condition: { internal_temp: { gte: 140 } } },
  { notification_id: 'rest', notification_category: 11, timer: 600 },
];

interface Reader extends Partial<CookGraphResults> {
  type?: number;
  tempUnit?: TempUnit;
}

function describe(model_number: string, data: HistoryData, reader: Reader = {}) {
  // The default type makes getRecordSubtitle list the oven's methods, which the oven test relies
  // on. What remains in `more` overrides the measured results.
  const { type = 2, tempUnit = FAHRENHEIT, ...more } = reader;
  const record = { type, model_number, data } as CookRecord;
  const measured: CookGraphResults = { showGraph: false, ...more };
  // A header becomes bare text and a setting becomes "name: value", so one flat list checks the
  // order and the grouping of the rows.
  const write = (row: DetailRow) => ('header' in row ? row.header : `${row.description}: ${row.actionTitle}`);
  return {
    title: getRecordTitle(record, tempUnit),
    subtitle: getRecordSubtitle(record),
    rows: getDetailRows({ record, measured, tempUnit }).map(write),
  };
}

test('a cooker’s cook is shown in the user’s temperature unit', () => {
  const broth = { cooking_method: 0, cooking_time: 5400, pres_level: 1, pres_release: 2, keep_warm: 1 };
  // Stored temperatures are in °F: (140 - 32) × 5 / 9 is 60°C. The 5400 seconds read 1h 30m.
  expect(describe('TP21-6-WIFI', { ...broth, target_temp: 140 }, { tempUnit: CELSIUS })).toEqual({
    title:
      'Mode: Pressure • Progress: 1h 30m • Pressure Level: High • Auto Release: Natural • Keep Warm • Temperature: 60°C',
    subtitle: undefined,
    rows: [
      'Cooking Mode: Pressure',
      'Pressure Level: High',
      'Target Temperature: 60°C',
      'Cooking Time: 1h 30m',
    ],
  });
  // A cooker's record without a method has an empty title, not an undefined one.
  expect(describe('TP21-6-WIFI', {}).title).toBe('');
});

test('a cooker’s cook shows no delay, because repeating it starts at once', () => {
  const oats = { cooking_method: 0, cooking_time: 600, delay_time: 28_800 };
  expect(describe('TP21-6-WIFI', oats).title).toBe('Mode: Pressure • Progress: 10m');
});

test('a thermometer’s cook shows its rest time only if there is no graph', () => {
  const roast = { name: 'Roast', target_temp: 145, cooking_state_notifications: alerts };
  // The timer of 600 seconds reads 10m.
  expect(describe('TV12-4D-HUB', roast).rows).toEqual([
    'Remove From Heat: 140°F',
    'Target Temperature: 145°F',
    'Rest Time: 10m',
  ]);
  const measured = { showGraph: true, peakTemperature: 147.2, totalCookTime: 3600 };
  // With a graph, the measured peak, rounded from 147.2, and the duration are listed, and the rest
  // time is gone.
  expect(describe('TV12-4D-HUB', { ...roast, target_temp: 140 }, measured).rows).toEqual([
    'Target Temperature: 140°F',
    'Peak Temperature: 147°F',
    'Total Cook Time: 1h',
  ]);
});

test('a recipe’s target is shown in the user’s temperature unit, too', () => {
  const type = COOKING_CATEGORY.GUIDED_COOKING;
  const data = { name: 'Salmon', target_temp: 122, difficulty_level: 'Easy' };
  // The model number is empty, so the title can only come from the recipe's name. (122 - 32) × 5 /
  // 9 is 50°C.
  const { title, subtitle, rows } = describe('', data, { type, tempUnit: CELSIUS, showGraph: true });
  expect([title, subtitle]).toEqual(['Salmon', 'guided cooking recipe']);
  expect(rows).toEqual(['Target Temperature: 50°C', 'Skill Level: Easy']);
});

test('each function of an oven has its own rows', () => {
  const data: HistoryData = {
    cooking_methods: [
      { cooking_method: 'METHOD_ROAST', cooking_time: 1800, target_cavity_temp: 400, fan_speed: 1 },
      { cooking_method: 'METHOD_AIR_FRY', cooking_time: 90, target_cavity_temp: 425, auto_start: true },
    ],
  };
  const { subtitle, rows } = describe('TV11', data);
  expect(subtitle).toBe('Roast + Air Fry');
  // A fan speed that is left out reads Off, and 90 seconds read 1m 30s.
  expect(rows).toEqual([
    'Roast',
    'Temp: 400°F',
    'Time: 30m',
    'Fan: Low',
    'Air Fry',
    'Temp: 425°F',
    'Time: 1m 30s',
    'Fan: Off',
    'Auto Start: On',
    'Keep Warm: Off',
  ]);
});

test.each([
  [{ aboveTemp: 300, belowTemp: 0 }, 'Above 300°F'],
  [{ belowTemp: 200 }, 'Below 200°F'],
  [{ aboveTemp: 300, belowTemp: 200 }, '200°F - 300°F'],
  [{}, undefined],
])('ambient alerts of %o read %s', (limits, text) => {
  // A lower limit of 0 counts as no limit, so the first case reads like one with aboveTemp alone.
  expect(getAlertsTitle({ ...limits, tempUnit: FAHRENHEIT })).toBe(text);
});
