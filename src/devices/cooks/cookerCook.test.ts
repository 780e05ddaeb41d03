/*
 * Checks how a cooker's settings become a cook to send, a line of text or a stored favourite. The
 * cooking method decides which fields and defaults apply. Preheating links the cook and the
 * favourite, since both must come to the same total time on cookers that can't preheat by
 * themselves.
 */
import { expect, test } from 'vitest';
import { COOKING_METHOD, FAVORITES_LIMIT } from '@/base/catalogue/cookerCodes';
import { legacySBDeviceData, SBDeviceData } from '@/base/catalogue/smartBar';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import {
  getFavoriteSendData,
  getSmartCookerCookPayload,
  getSmartCookerDefaultState,
  handlePreheat,
  isFavoritesFull,
} from './cookerCook';
import { getCookerManualDescription } from './cookerDescription';

/**
 * These come first in every payload. The test compares the keys as a list, so their order matters
 * as well.
 */
const common = ['category', 'session_id', 'id', 'command', 'cooking_method', 'name', 'icon', 'cooking_time'];

// Without a method the cook counts as pressure cooking. A method without fields of its own, here
// GRILL, gets the name 'Manual' and only the common fields.
test.each([
  [undefined, 'Pressure', ['delay_time', 'keep_warm', 'pres_level', 'pres_release']],
  [COOKING_METHOD.SEAR_SAUTE, 'Sear Saute', ['keep_warm', 'temp_level', 'preheat_enabled', 'preheat_time']],
  [COOKING_METHOD.KEEP_WARM, 'Keep Warm', []],
  [COOKING_METHOD.GRILL, 'Manual', []],
])('a cook with method %s has the fields that the method needs', (cooking_method, name, fields) => {
  const state = { cooking_method, delay_time: 5, pres_level: 1, cooking_time: 60 };
  // Without support for UUIDs the session id is a number; the next test covers the text form.
  const payload = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: false });
  expect(Object.keys(payload)).toEqual([...common, ...fields]);
  expect(payload).toMatchObject({ category: 2, name, cooking_time: 60, session_id: expect.any(Number) });
});

test('each cook gets new ids', () => {
  const createPayload = () => getSmartCookerCookPayload({ device: {}, isSessionUUIDSupported: true });
  const [first, second] = [createPayload(), createPayload()];
  expect(first.session_id).toMatch(/^[\da-f]{8}-/);
  expect(first.id).toHaveLength(10);
  for (const field of ['session_id', 'id', 'command'] as const) expect(first[field]).not.toBe(second[field]);
});

test('another cooking method sets its defaults and keeps all other settings', () => {
  const state = { cooking_method: 3, temp_level: 1, cooking_time: 3600, delay_time: 60 };
  // The delay goes from 60 back to its default of 0, while the temp_level of 1 stays even though
  // it was set for another method.
  expect(getSmartCookerDefaultState({ cookingMethod: COOKING_METHOD.PRESSURE, state })).toEqual({
    cooking_method: 0,
    temp_level: 1,
    cooking_time: 3600,
    delay_time: 0,
    pres_level: 1,
    pres_release: 0,
    keep_warm: 1,
  });
});

// Settings with a value of 0 can be left out of the text, as the delay is here. A method without a
// description, or no method at all, gives an empty text.
test.each([
  [
    { cooking_method: 0, cooking_time: 600, pres_level: 1, pres_release: 0, keep_warm: 1 },
    'Mode: Pressure • Progress: 10 Min • Pressure Level: High • Auto Release: Quick • Keep Warm',
  ],
  [
    { cooking_method: 1, cooking_time: 600, temp_level: 3, preheat_enabled: 1 },
    'Mode: Sear/sauté • Progress: 10 Min • Preheat • Heat Level: Sear',
  ],
  [
    { cooking_method: 16, cooking_time: 7200, target_temp: 110 },
    'Mode: Ferment • Progress: 2 Hrs • Temperature: 110',
  ],
  [{ cooking_method: 17, cooking_time: 60, delay_time: 0 }, 'Mode: Sanitize • Progress: 1 Min'],
  [{ cooking_method: 14, cooking_time: 60 }, ''],
  [{ cooking_time: 60 }, ''],
])('%j is described in one line', (settings, text) => {
  expect(getCookerManualDescription(settings)).toBe(text);
});

test('a temperature is described in the user’s unit', () => {
  // Settings hold °F, so 135 becomes (135 - 32) * 5 / 9 = 57.2, shown as 57°C.
  const settings = { cooking_method: 5, cooking_time: 3600, target_temp: 135 };
  expect(getCookerManualDescription(settings, TEMP_UNIT.CELSIUS)).toBe(
    'Mode: Sous Vide • Progress: 1 Hr • Temperature: 57°C',
  );
});

test('older cookers have no temperature setting', () => {
  const names = (table: typeof SBDeviceData, method: number) =>
    table['TP21-6-WIFI']?.[method]?.map(({ name }) => name);
  expect(names(SBDeviceData, COOKING_METHOD.SOUS_VIDE)).toEqual(['mode', 'progress', 'delay', 'temperature']);
  expect(names(legacySBDeviceData, COOKING_METHOD.SOUS_VIDE)).toBeUndefined();
  expect(names(legacySBDeviceData, COOKING_METHOD.STERILIZE)).toEqual(['mode', 'progress']);
});

test('if a cooker can’t preheat by itself, the cooking time includes preheating, also in favourites', () => {
  const cook = { name: '“Sear”', category: 2, cooking_time: 600, preheat_enabled: 1, preheat_time: 180 };
  const deviceDevice = { model_number: 'TP21-6-WIFI', manifest_version: '1.0.0' };
  // Without a matching compatibility entry the cooker counts as unable to preheat.
  const old = { deviceDevice, appVersion: '1.0.0', compatibilities: [] };
  const preheat = { name: 'preheat', model_number: 'TP21-6-WIFI' };
  const versions = { min_app_version: '1.0.0', min_fw_version: '1.0.0' };
  // The minimum versions equal the cooker's and the app's own, so the lower bound is inclusive.
  const able = { ...old, compatibilities: [{ ...preheat, ...versions }] };
  // An able cooker gets the very same object back, with its time untouched.
  expect(handlePreheat(cook, able)).toBe(cook);
  expect(handlePreheat({ ...cook, preheat_enabled: 0 }, old)).toMatchObject({ cooking_time: 600 });

  // Storing replaces curly quotes with straight ones, sets the category to 1 and creates an id of
  // 20 characters. The extra pres_build_time is dropped.
  const stored = { ...cook, name: '"Sear"', category: 1, id: expect.stringMatching(/^\w{20}$/) };
  const store = (appliance: typeof able) =>
    getFavoriteSendData({ ...cook, pres_build_time: 9 }, appliance).favorites;
  expect(store(able)).toEqual([stored]);
  // The preheating moves into the cooking time: 600 + 180 = 780. Its own time becomes 0, so
  // handling the favourite again adds nothing.
  const longer = { ...stored, cooking_time: 780, preheat_time: 0 };
  expect(store(old)).toEqual([longer]);
  // Starting the stored favourite must not add the preheating time again.
  expect(handlePreheat(store(old)[0] ?? {}, old)).toEqual(longer);
});

test('detects a cooker that has reached its limit of favourites', () => {
  // The limit itself already counts as full, and a cooker that reports no favourites is not full.
  const isFullWith = (count: number) => isFavoritesFull({ favorites: Array(count).fill({}) });
  expect([isFullWith(FAVORITES_LIMIT - 1), isFullWith(FAVORITES_LIMIT), isFavoritesFull({})]).toEqual([
    false,
    true,
    false,
  ]);
});
