/*
 * Checks the catalogue's lookup functions and code tables against fixed expectations. Most tests
 * are tables of rows, whose columns are passed in order to the callback and fill the placeholders
 * in the test's title. The tests share no mutable state, so they can run in any order.
 */
import { expect, test } from 'vitest';
import {
  DeviceModelCategoryMap,
  getDeviceIcon,
  getDeviceName,
  getModelPrefix,
  HubInfo,
  thermometerTypes,
} from './appliances';
import { hasEnoughBattery, PROBE_MAX_TIME } from './battery';
import { getCodeName } from './codeNames';
import { checkIsWifiRequiredFromOnboarding, shouldSetupSessionListNotify } from './features';
import { CLOUD_STATUS, OTA_STATUS, WIFI_STATUS, WifiStatus } from './statusCodes';

// Names and icons need the whole model number, while the prefix needs only its start. That is why
// the variant in the fourth row has the prefix TV12 but no name. An unknown model gets the
// cooker's icon, so the icon alone doesn't prove that an appliance is a cooker.
test.each([
  ['TP21-6-WIFI', 'Torvel Cooker', 'smartCooker', 'TP21'],
  ['TV12-4D-HUB', 'Torvel Quill', 'thermometer', 'TV12'],
  ['TV11', 'Torvel MiniOven', 'smartToaf', 'TV11'],
  // This is a model variant, not a model number, so it has no product name. Its prefix still shows the family.
  ['TV12-3C-HUB-STR-B', '', 'smartCooker', 'TV12'],
  ['TP24-SQ-WIFI', '', 'smartCooker', undefined],
  [undefined, '', 'smartCooker', undefined],
])('%s is called "%s"', (model, name, icon, prefix) => {
  expect([getDeviceName(model), getDeviceIcon(model), getModelPrefix(model)]).toEqual([name, icon, prefix]);
});

// The number of docks is the digit before the optional letter and "-HUB", so TV12-3B-HUB has 3.
// The expected numbers follow the order of the hub list.
test('each hub has the right number of docks', () => {
  expect(thermometerTypes.map((model) => HubInfo[model]?.nestLimit)).toEqual([
    1, 1, 2, 3, 1, 2, 3, 4, 1, 2, 3, 4,
  ]);
  expect(HubInfo.TV11).toBeUndefined();
  // Three prefixes, one cooker, twelve hubs and one oven make 17 entries, but TV11 is both a
  // prefix and a model number, which leaves 16 keys.
  expect(Object.keys(DeviceModelCategoryMap)).toHaveLength(16);
});

test('the code tables are complete', () => {
  const sizes = [WIFI_STATUS, WifiStatus, CLOUD_STATUS, OTA_STATUS].map((table) => Object.keys(table).length);
  expect(sizes).toEqual([27, 28, 54, 40]);
  expect(CLOUD_STATUS).toMatchObject({ NETWORK_ERR_NET_UNKNOWN_HOST: -23, INVALID_TOPIC_TYPE_ERROR: -52 });
  expect([521, 600, null].map((code) => getCodeName(OTA_STATUS, code))).toEqual([
    'INVALID_MANIFEST_VERISON',
    undefined,
    undefined,
  ]);
});

test.each([
  ['v1.0.0-dev', true],
  ['1.0.0', true],
  ['v0.9.9', false],
  [undefined, false],
])('a hub with firmware %s reports when its cooks change: %s', (version, expected) => {
  expect(shouldSetupSessionListNotify(version)).toBe(expected);
});

/**
 * The app version used below, 1.2.0, is above this minimum, so the oven's firmware decides the
 * result.
 */
const skipWifi = {
  name: 'skip_wifi',
  model_number: 'TV11',
  min_app_version: '1.0.0',
  min_fw_version: '2.0.0',
};

// The second row expects true although its flag is false: for that oven, the flag alone doesn't
// settle the question.
test.each([
  [
    'an oven whose firmware can skip it',
    { model_number: 'TV11', manifest_version: '2.0.0' },
    undefined,
    false,
  ],
  ['an oven with older firmware', { model_number: 'TV11', manifest_version: '1.9.0' }, false, true],
  ['a hub', { model_number: 'TV12-1-HUB' }, false, false],
  ['an unknown appliance', undefined, undefined, true],
])('whether the user must set up Wi-Fi for %s', (_, device, is_wifi_required, expected) => {
  const appData = { compatibilities: [skipWifi], appVersion: '1.2.0' };
  expect(checkIsWifiRequiredFromOnboarding({ device: { device, is_wifi_required }, ...appData })).toBe(
    expected,
  );
});

/**
 * Cooking times are passed in seconds, but the running time of a full battery is in minutes.
 */
const minutes = (count: number) => count * 60;
/** Returns the battery level at which a probe lasts for this many minutes, in percent. */
const least = (count: number) => (count / PROBE_MAX_TIME) * 100;

// A probe needs twice the time for a 120-minute cook, which is 240 minutes, and 1.5 times for 300
// minutes, which is 450. The rows lie one minute to either side, which keeps rounding out of the
// result. The charging hub passes even at level 0, because charging is checked first.
test.each([
  ['a charging hub', { type: 'hub', batteryLevel: 0, hubBatteryStatus: 1, cookingTime: minutes(600) }, true],
  ['a low battery', { type: 'probe', batteryLevel: 5 }, false],
  ['a level just above the limit', { type: 'probe', batteryLevel: 6 }, true],
  ['an unknown level', { type: 'probe', batteryLevel: undefined }, false],
  [
    'just enough for a short cook',
    { type: 'probe', batteryLevel: least(241), cookingTime: minutes(120) },
    true,
  ],
  [
    'slightly too little for a short cook',
    { type: 'probe', batteryLevel: least(239), cookingTime: minutes(120) },
    false,
  ],
  [
    'just enough for a longer cook',
    { type: 'probe', batteryLevel: least(451), cookingTime: minutes(300) },
    true,
  ],
  [
    'slightly too little for a longer cook',
    { type: 'probe', batteryLevel: least(449), cookingTime: minutes(300) },
    false,
  ],
] as const)('whether the battery is sufficient: %s', (_, question, expected) => {
  expect(hasEnoughBattery(question)).toBe(expected);
});
