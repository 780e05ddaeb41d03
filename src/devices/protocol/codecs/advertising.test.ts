/*
 * Checks the path from the raw bytes of an advertisement to an appliance's first record. Most
 * tests build bytes with `advertise` or `probe` and compare what `processAdvertisingData` reads
 * from them; two pass the result on to `generateDevice`. The rest cover the form of UUIDs and the
 * rules for packet length and reconnecting.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { COMPANY_ID, deviceTypeMap } from '@/base/catalogue/advertisedModels';
import { SENSOR_FAIL_THRESHOLD } from '@/base/catalogue/probeReadings';
import { CATEGORIES } from '@/base/catalogue/profiles';
import { sentryCaptureException } from '@/platform/crashReporting';
import { generateDevice } from '../discoveredDevice';
import { shouldSkipReconnect, shouldUpdateMTU } from '../linkRules';
import { processAdvertisingData } from './advertising';
import { textToBytes } from './scalars';
import { formatUUID, shortUUID } from './uuids';

// The decoder catches its own errors, so this mock is the way to see them. It is cleared after
// each test, so that a check for no calls doesn't depend on the order of the tests.
vi.mock('@/platform/crashReporting', () => ({ sentryCaptureException: vi.fn() }));
afterEach(() => vi.mocked(sentryCaptureException).mockClear());

/**
 * The local name selects the decoder: `Kitchen` is read as an appliance, `TV12` as a probe.
 * Without `rssi` the level is HIGH.
 */
const advertise = (bytes: readonly number[], localName = 'Kitchen', rssi?: number) =>
  processAdvertisingData({
    id: 'peripheral',
    rssi,
    advertising: { localName, manufacturerData: { [COMPANY_ID]: bytes } },
  });

/**
 * The bytes 0x00, 0x11, 0x22 and so on up to 0xff, so that a shifted or swapped byte shows in the
 * formatted ID.
 */
const deviceId = Array.from({ length: 16 }, (_, index) => index * 0x11);

test('an appliance advertises its model, its ID and its state', () => {
  // The flags byte follows 4 bytes of model code and 16 of ID. 0x0b is 1 + 2 + 8: registered,
  // onboarding and deferring Wi-Fi, but not 4, so pairing isn't disabled.
  expect(advertise([...textToBytes('tUL7'), ...deviceId, 0x0b])).toEqual({
    company_name: 'Ardelun',
    category_id: '3',
    has_display: false,
    device_type: 'TV12-1-HUB',
    model_number: 'TV12-1-HUB',
    device_id: '00112233-4455-6677-8899-aabbccddeeff',
    flags: '00001011',
    registered: 1,
    onboarding: 1,
    pairing_disabled: 0,
    is_defer_wifi_onboard: true,
    rssiLevel: 'HIGH',
  });
});

// A missing flags byte counts as 0, and a single byte matches no model and leaves the ID empty. In
// the last case 0x08 sets the deferral alone, so `onboarding` stays 0.
test('if an advertisement is incomplete, the app reads the fields that it contains', () => {
  const withoutFlags = advertise([...textToBytes('4MoA'), ...deviceId]);
  expect(withoutFlags).toMatchObject({ flags: '00000000', registered: 0, is_defer_wifi_onboard: false });
  expect(advertise([0x74])).toMatchObject({ device_type: '', device_id: '' });
  expect(advertise([...textToBytes('tUL7'), ...deviceId, 0x08])).toMatchObject({
    onboarding: 0,
    is_defer_wifi_onboard: true,
  });
});

// Both limits belong to the stronger level: -60 is still HIGH and -80 still MEDIUM.
test.each([
  [-60, 'HIGH'],
  [-61, 'MEDIUM'],
  [-80, 'MEDIUM'],
  [-81, 'LOW'],
  [0, 'HIGH'],
])('a signal of %i dBm is %s', (rssi, rssiLevel) => {
  expect(advertise(textToBytes('tUL7'), 'Hub', rssi)?.rssiLevel).toBe(rssiLevel);
});

// One peripheral has data under another company's key, the other has no advertising data at all.
// Both are normal during a scan and must not fill the error reports.
test("other makers' peripherals are ignored without reporting an error", () => {
  const advertising = { manufacturerData: { '004c': [1, 2, 3] } };
  expect(processAdvertisingData({ id: 'watch', advertising })).toBeUndefined();
  expect(processAdvertisingData({ id: 'lamp' })).toBeUndefined();
  expect(sentryCaptureException).not.toHaveBeenCalled();
});

const probe = (...bytes: number[]) => advertise(bytes, 'TV12')?.probeInfo;
const address = [0xaa, 0xbb, 0xcc, 1, 2, 3];
/**
 * Temperatures are sent low byte first, in tenths of a degree Celsius, and are read in Fahrenheit.
 * 250 is 25.0 °C, or 77 °F; 0xffce is -50, so -5.0 °C, or 23 °F. The value of a failed sensor must
 * come through unconverted, so that it can still be recognised.
 */
const [warm, frost, broken] = [
  [250, 0],
  [0xce, 0xff],
  [SENSOR_FAIL_THRESHOLD & 0xff, SENSOR_FAIL_THRESHOLD >> 8],
];

// The first two bytes select the layout. The first row contains the byte 90 as well, but a
// first-generation probe gets no battery level from it. Packets of an unknown type or version give
// an empty object, unlike unreadable ones, which give undefined.
test.each([
  [
    'readings of a first-generation probe',
    [0x01, 0x10, ...address, 90, 30, ...warm, ...frost, 0, 0],
    { address: 'aa:bb:cc:01:02:03', soc_temp: 30, internal_temp: 77, ambient_temp: 23, cnt: 32 },
  ],
  [
    'readings with the battery level',
    [0x31, 0x12, ...address, 90, 30, ...warm, ...broken, 0, 0],
    {
      address: 'aa:bb:cc:01:02:03',
      battery_level: 90,
      soc_temp: 30,
      internal_temp: 77,
      ambient_temp: SENSOR_FAIL_THRESHOLD,
      cnt: 32,
    },
  ],
  [
    'readings of three tip sensors',
    [0x01, 0x20, 90, 30, ...frost, ...warm, ...warm, ...frost, ...warm, 0, 0],
    {
      battery_level: 90,
      soc_temp: 30,
      ambient_temp: 23,
      internal_temp: 77,
      tip1_temp: 77,
      tip2_temp: 23,
      tip3_temp: 77,
      cnt: 32,
    },
  ],
  [
    'readings of four tip sensors',
    [0x01, 0x30, ...frost, ...warm, ...warm, ...frost, ...warm, ...frost, 0, 0],
    {
      ambient_temp: 23,
      internal_temp: 77,
      tip1_temp: 77,
      tip2_temp: 23,
      tip3_temp: 77,
      tip4_temp: 23,
      cnt: 32,
    },
  ],
  ['an address', [0x03, 0x20, ...address], { address: 'aa:bb:cc:01:02:03' }],
  [
    'an address with the battery level',
    [0x03, 0x30, ...address, 90, 30],
    { address: 'aa:bb:cc:01:02:03', battery_level: 90, soc_temp: 30 },
  ],
  ['an address of a first-generation probe', [0x33, 0x12, ...address], {}],
  ['an unknown type of packet', [0x32, 0x12], {}],
  ['an unknown version', [0x01, 0x00], {}],
])('a probe advertises: %s', (_, bytes, read) => {
  expect(probe(...bytes)).toEqual(read);
});

// `probe` also returns undefined if the data is ignored, so the tags of the report prove that the
// decoder really failed on the missing bytes.
test('an incomplete reading is dropped and reported as an error', () => {
  expect(probe(0x01, 0x30, 250)).toBeUndefined();
  expect(vi.mocked(sentryCaptureException).mock.lastCall?.[0].tags).toEqual({
    functionName: 'bluetoothHelper.processAdvertisingData',
  });
});

// Both sides become sorted texts of category and model, so a model that is added to just one of
// the two tables, or entered twice in one, fails here.
test('appliances can advertise each model in the catalogue, and a hub that was never sold', () => {
  const advertised = Object.values(deviceTypeMap).map(
    (model) => `${model?.category_id} ${model?.device_type}`,
  );
  const known = Object.values(CATEGORIES).flatMap((category) =>
    Object.keys(category?.types ?? {}).map((model) => `${category?.id} ${model}`),
  );
  expect(advertised.sort()).toEqual([...known, '3 TV12-4-HUB'].sort());
});

/**
 * The record must take its `category_uuid` from this list, while its own `category_id` stays '3'.
 */
const categories = { uuid: { category_id: 'uuid', short_code: 'ST' } };

test('an appliance’s first record combines the catalogue and the advertisement', () => {
  const advertisingData = advertise([...textToBytes('tUL7'), ...deviceId, 0x02]);
  const peripheral = { id: 'peripheral', name: 'Kitchen', advertisingData };
  const device = generateDevice({
    peripheral,
    deviceCategories: CATEGORIES,
    categories,
    modelNumber: 'TV12-1-HUB',
  });
  expect(device).toMatchObject({
    category_id: '3',
    is_wifi_required: false,
    name: 'Kitchen',
    device_id: '00112233-4455-6677-8899-aabbccddeeff',
    onboarding: 1,
    peripheral,
    device: { category_uuid: 'uuid', model_number: 'TV12-1-HUB' },
  });
});

// `????` is no model code, so the advertisement brings no category, and TV99 has no entry in the
// catalogue to supply one.
test('the record of an unknown appliance contains only what it advertises', () => {
  const peripheral = { id: 'peripheral', advertisingData: advertise([...textToBytes('????'), ...deviceId]) };
  const device = generateDevice({
    peripheral,
    deviceCategories: CATEGORIES,
    categories,
    modelNumber: 'TV99',
  });
  expect(device.category_id).toBeUndefined();
  expect(device.device).toEqual({ model_number: 'TV99' });
});

// An incomplete UUID gets its dashes as far as it goes. Only UUIDs on the Bluetooth base are
// shortened to four digits; others keep their full length, and both become upper case.
test('UUIDs have the same form as in the profiles', () => {
  expect(formatUUID('0123456789')).toBe('01234567-89');
  expect(shortUUID('0000fff0-0000-1000-8000-00805f9b34fb')).toBe('FFF0');
  expect(shortUUID('048afff0-cd06-4d57-a048-ccd5cb9f8f43')).toBe('048AFFF0-CD06-4D57-A048-CCD5CB9F8F43');
  expect(shortUUID()).toBe('');
});

// Version 1.1.0 itself is enough for this cooker, and an unknown version counts as support. The
// hub isn't held to that minimum.
test.each([
  ['TP21-6-WIFI', '1.0.9', false],
  ['TP21-6-WIFI', '1.1.0', true],
  ['TP21-6-WIFI', '', true],
  ['TV12-1-HUB', '0.1.0', true],
])('%s with firmware %s supports long packets: %s', (modelNumber, manifestVersion, takes) => {
  expect(shouldUpdateMTU({ modelNumber, manifestVersion })).toBe(takes);
});

test('after some disconnections the app doesn’t reconnect, because that would fail again', () => {
  // `map` also passes the index, so a second parameter added to `shouldSkipReconnect` would
  // receive it here.
  expect([undefined, 0, 19, 133].map(shouldSkipReconnect)).toEqual([false, false, false, true]);
});
