/*
 * Checks how past cooks are read, labelled, described on cards and turned into favourites. Most
 * cases run the real functions on small literal records, so the expected values also document the
 * formats of labels, times and temperatures. The last test goes one step further and feeds a
 * favourite into the oven's repeat function, which ties the copied fields to what a new cook
 * needs.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { getRepeatedCookPayload } from '@/cooking/oven/again/ovenStart';
import { getCalendarLabel, groupCookingHistoryByDate } from './calendarLabels';
import {
  getCookingSettingIconAndText,
  getHistoryCardDescription,
  getHistoryDeviceName,
  getToafHistoryIconName,
} from './cardTexts';
import { extractFavoriteDataFromHistory } from './favoriteData';
import { type HistoryData, readHistoryData } from './historyData';

const { MANUAL, PRESET, GUIDED_COOKING, CALCULATOR } = COOKING_CATEGORY;

// Without this, the time zone stubbed in the first test would carry over into the later ones.
afterEach(() => vi.unstubAllEnvs());

test('cooks are grouped by day, week and month in the phone’s time zone', () => {
  // Paris is at UTC+1 in December. Fixing the zone makes the expected days independent of the
  // machine that runs the test.
  vi.stubEnv('TZ', 'Europe/Paris');
  // A Monday, so the current week has only just begun and the 14th already belongs to the previous
  // one.
  const now = Date.parse('2025-12-15T12:00:00+01:00');
  const times = [
    '2025-12-16T08:00:00Z',
    '2025-12-15T08:00:00Z',
    // In the phone's time zone this is already the 15th.
    '2025-12-14T23:30:00Z',
    '2025-12-14T08:00:00Z',
    '2025-12-13T08:00:00Z',
    '2025-12-08T08:00:00Z',
    '2025-12-05T08:00:00Z',
    '2025-12-01T08:00:00Z',
    'yesterday',
    undefined,
  ];
  const sections = groupCookingHistoryByDate(
    times.map((created_at) => ({ created_at })),
    now,
  );
  // Ten times go in and eight come out, because "yesterday" and undefined have no valid date. The
  // 16th is 21 hours ahead, beyond the one-hour tolerance, and so stays "Tomorrow". The 14th is in
  // last week, but the check for adjacent days comes first. The 8th is the earliest day of last
  // week; the 5th and the 1st fall back to the month.
  expect(sections.map(({ title, data }) => [title, data.length])).toEqual([
    ['Tomorrow', 1],
    ['Today', 2],
    ['Yesterday', 1],
    ['Last Saturday', 1],
    ['Last Monday', 1],
    ['Dec 2025', 2],
  ]);
  // Three days back but in the same week, so the weekday stands without "Last". These labels skip
  // toTitle, which is why "today" is in lower case below.
  expect(getCalendarLabel('2025-12-15T12:00:00Z', Date.parse('2025-12-18T12:00:00Z'))).toBe('Monday');
  // The phone's clock is five minutes behind the cloud's.
  expect(getCalendarLabel('2025-12-15T23:01:00Z', Date.parse('2025-12-15T22:56:00Z'))).toBe('today');
  // The last days of December belong to the first week of the next year.
  expect(getCalendarLabel('2025-12-29T12:00:00Z', Date.parse('2026-01-02T12:00:00Z'))).toBe('Monday');
});

// Each row holds a name, a category, the cook's data and the expected card. In the first row the
// times of both methods are added: 600 + 3300 = 3900 seconds, or 1 hr 5 min. In the toast row,
// shade level 0 must count as a setting, so the code compares with undefined instead of testing
// for a truthy value.
test.each<[string, number, HistoryData, object]>([
  [
    'an oven’s cook with two functions',
    MANUAL,
    {
      cooking_methods: [
        { cooking_method: 'METHOD_AIR_FRY', cooking_time: 600 },
        { cooking_method: 'METHOD_BAKE', cooking_time: 3300 },
      ],
    },
    { icon: 'dualCook', description: 'Air Fry + Bake', setting: '1 hr 5 min' },
  ],
  [
    'toast, whose shades are counted from 1',
    PRESET,
    { name: 'Bagel', cooking_methods: [{ cooking_method: 'METHOD_TOAST', shade_level: 0 }] },
    { description: 'Bagel', setting: 'Shade 1' },
  ],
  [
    'an oven’s cook with a probe',
    MANUAL,
    { cooking_methods: [{}], probe: { target_temp: 165 } },
    { icon: 'manual', description: '', setting: '165°F' },
  ],
  [
    'a cook with a description',
    MANUAL,
    { description: 'Medium' },
    { icon: null, description: 'Manual (Medium)' },
  ],
  ['a cook with a description for programs', MANUAL, { description: '["Beef"]' }, { description: 'Manual' }],
  [
    'a cooker’s method, with the app’s name for it',
    MANUAL,
    { name: 'Sear Saute', cooking_method: 1 },
    { description: 'Sear/Sauté' },
  ],
  ['a cook without data', CALCULATOR, {}, { icon: null, description: '', setting: '' }],
])('the card of %s', (_, type, data, expected) => {
  const cook = { cookingCategory: type as never, data };
  const { iconText } = getCookingSettingIconAndText({ ...cook, tempUnit: TEMP_UNIT.FAHRENHEIT });
  const card = {
    icon: getToafHistoryIconName(data),
    description: getHistoryCardDescription(cook),
    setting: iconText,
  };
  // Compares only the keys that a row lists, so a row may leave out the icon or the setting.
  expect(card).toMatchObject(expected);
});

test('a recipe shows one appliance of each kind', () => {
  const devices = [
    { name: 'Torvel Quill', category_id: 't' },
    { name: 'Older Quill', category_id: 't' },
    { name: 'Torvel Cooker', category_id: 'c' },
  ];
  // The model number plays no part here, because a recipe with devices takes its names from them.
  // The first device of each category_id wins.
  const cook = { cookingCategory: GUIDED_COOKING, data: { devices }, modelNumber: '' };
  expect(getHistoryDeviceName(cook)).toBe('Torvel Quill Torvel Cooker');
});

test('a damaged record is read as an empty one, and fields that are null are left out', () => {
  // The cut-off text fails to parse, the array and the null parse but are not records, and the
  // last two return before parsing.
  expect(['{"name":"Chi', '[1]', 'null', '', null].map(readHistoryData)).toEqual([{}, {}, {}, {}, {}]);
  // toStrictEqual would also fail if the key were still there with the value undefined.
  expect(readHistoryData('{"name":"Ham","cooking_state_notifications":null}')).toStrictEqual({ name: 'Ham' });
});

test('a favourite has the cook’s settings, and alerts that fit any probe and any food', () => {
  const data = {
    name: 'Steak',
    description: 'Medium Rare',
    session_id: 's1',
    device_id: 'hub',
    target_temp: 135,
    cooking_state_notifications: [
      {
        notification_id: 'flip',
        notification_category: 1,
        audio_clips: ['probe_3', 'flip_food'],
        condition: { internal_temp: { gte: 92 } },
      },
      { notification_id: 'out', notification_category: 0, condition: { internal_temp: { gte: 130 } } },
      { notification_id: 'rest', notification_category: 11, timer: 600 },
    ],
  };
  // The session and device IDs are gone, as they aren't among the copied fields. The removal rule
  // supplies 130 and the rest rule 600. The only flip rule gets a formula in place of 92: food
  // that starts at 60 would be flipped at 60 + 0.45 × 70 = 91.5.
  expect(extractFavoriteDataFromHistory({ type: MANUAL, data }, 'Friday')).toEqual({
    name: 'Friday',
    description: 'Medium Rare',
    doneness: 'Medium Rare',
    category: MANUAL,
    target_temp: 135,
    remove_temp: 130,
    rest_time: 600,
    notifications: [
      expect.objectContaining({
        audio_clips: ['probe_{probe_number}', 'flip_food'],
        condition: { internal_temp: { gte: 'expr(initial_temp + 0.45 * (130 - initial_temp))' } },
      }),
      data.cooking_state_notifications[1],
      data.cooking_state_notifications[2],
    ],
  });
  // Without alert rules there is no notifications entry. The category is added only for a truthy
  // type, and none is expected here.
  expect(extractFavoriteDataFromHistory({ type: PRESET, data: { name: 'Rice' } })).toEqual({ name: 'Rice' });
});

test('food that was turned twice is turned at the same temperatures when cooked again', () => {
  const flip = (gte: number) => ({
    notification_id: `${gte}`,
    notification_category: 1,
    condition: { internal_temp: { gte } },
  });
  // Two flip rules: getRuleTemplates uses the formula only if there is exactly one, so 80 and 110
  // must come through unchanged.
  const data = { name: 'Roast', target_temp: 140, cooking_state_notifications: [flip(80), flip(110)] };
  expect(extractFavoriteDataFromHistory({ type: MANUAL, data }).notifications).toEqual(
    data.cooking_state_notifications,
  );
});

test.each([
  ['with manual settings', MANUAL, { type: 'MANUAL' }],
  ['with a preset', PRESET, { type: 'PRESET', path: 'root|Hen|results' }],
])('an oven’s past cook %s can be cooked again from the favourites', (_, type, origin) => {
  const cooking_methods = [
    { method_id: 'm', cooking_method: 'METHOD_ROAST' as const, target_cavity_temp: 400 },
  ];
  // The old address travels with the copied probe and must be replaced by the one passed to
  // getRepeatedCookPayload.
  const probe = { target_temp: 165, remove_temp: 160, probe_address: 'old' };
  const sessionFields = { session_id: 's1', device_id: 'old' };
  // The path is copied into the favourite but the type text isn't, so the repeat function has to
  // supply that itself.
  const data = { ...origin, ...sessionFields, name: 'Hen', cooking_methods, probe, rest_time: 600 };
  const favorite = extractFavoriteDataFromHistory({ type, data }, 'Sunday’s hen');
  expect(getRepeatedCookPayload({ type: favorite.category as typeof type, data: favorite }, 'new')).toEqual({
    ...origin,
    name: 'Sunday’s hen',
    cooking_methods,
    probe: { ...probe, probe_address: 'new' },
    rest_time: 600,
  });
});
