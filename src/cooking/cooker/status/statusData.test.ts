/*
 * Checks which banner content getStatusData returns for cookers, hubs and ovens. Every case goes
 * through getStatus, which puts a few changed inputs on top of a cooker without problems and looks
 * only at the statusObject, not at the colour. The first table covers problems, updates and
 * recipes, and its mixed inputs fix which problem is shown when several apply. The second table
 * goes through the operating states of a connected cooker, and the single tests cover appliances
 * without a status and the display time of the subtitles.
 */
import { expect, test } from 'vitest';
import {
  COOKING_METHOD as Method,
  PRESSURE_RELEASE,
  OPERATING_STATE as State,
} from '@/base/catalogue/cookerCodes';
import type { CookerState, DeviceRecord } from '@/state/device/types';
import type { StatusInput } from './statusBannerContent';
import { getStatusData } from './statusData';

/**
 * Category '2' selects the cooker's status. The record has no state, so on its own it stands for a
 * cooker that hasn't reported yet.
 */
const cooker: DeviceRecord = { category_id: '2', is_wifi_connected: 1 };
/**
 * Category '3' selects the hub's status. There is no registered_list, so this hub counts as one
 * without probes.
 */
const hub: DeviceRecord = { category_id: '3', is_bt_connected: 1 };

/**
 * The input is spread last, so it replaces the defaults. The merge is shallow: a test that passes
 * a device replaces the whole cooker record, which is why the helpers below copy the cooker first.
 */
const getStatus = (input: Partial<StatusInput>) =>
  getStatusData({
    device: cooker,
    gcConnectedDeviceId: '',
    isInternetReachable: true,
    clientStatus: 'connected',
    otaStatus: null,
    appUpdateNeeded: false,
    hasTimeDrift: false,
    showEndCook: true,
    ...input,
  }).statusObject;

/**
 * Puts errors and warnings in the record's status, next to its state. Without a second argument
 * the state stays undefined, as in the row with error 8 and warning 7.
 */
const withStatus = (status: DeviceRecord['status'], state?: CookerState) => ({
  device: { ...cooker, status, state },
});
/**
 * Both recipe rows share this cooker. Only the id in gcConnectedDeviceId tells them apart: with
 * 'A' the recipe belongs to this phone, with the default it belongs to another one.
 */
const linked = { device: { ...cooker, state: { gc_link: 1 } } };
/**
 * The last known state still says that the cooker is cooking. The row expects the request to
 * reconnect, so the lost connection has to win over the cook.
 */
const offlineCooker = {
  device: { ...cooker, is_wifi_connected: 0, state: { operating_state: State.COOKING } },
};
const disconnected = { clientStatus: 'disconnected' } as const;

// The columns are the name, the changed inputs, the icon, the title and a part of the subtitle.
// Rows with two problems fix the order: a wrong clock wins over a firmware update, the update over
// a lost connection, connecting over missing internet, missing internet over an outdated app, and
// the outdated app over a disconnected client. Keep both inputs in such a row, or it no longer
// checks the order.
test.each<[string, Partial<StatusInput>, string | undefined, string | undefined, string]>([
  [
    'a firmware update that hides the lost connection',
    { otaStatus: 1, isInternetReachable: false, ...disconnected },
    'refresh',
    'Update Firmware',
    'Do not unplug while update is in progress.',
  ],
  [
    'a hub’s firmware update',
    { otaStatus: 1, device: hub },
    'refresh',
    'Update Firmware',
    'Do not turn off Core Hub™ while update is in progress.',
  ],
  ['a finished update', { otaStatus: 0 }, 'check', 'Firmware Updated', 'Your Torvel Cooker just got'],
  [
    'a failed update with a known error',
    { otaStatus: -5 },
    'refresh',
    'Firmware Update Failed',
    'Error: FAILED_SEND_COMMAND',
  ],
  [
    'a failed update with an error code from the appliance',
    { otaStatus: 768 },
    'refresh',
    'Firmware Update Failed',
    'Error: Please try again!',
  ],
  [
    'a failed update with another error',
    { otaStatus: -4 },
    'refresh',
    'Firmware Update Failed',
    'Error: Please try again!',
  ],
  [
    'an app that is connecting to the cloud',
    { clientStatus: 'connecting', isInternetReachable: false },
    'refresh',
    'Just a second...',
    'Checking in on your appliance...',
  ],
  [
    'no internet',
    { isInternetReachable: false, appUpdateNeeded: true },
    undefined,
    'No Internet',
    'Please check your internet connection.',
  ],
  [
    'an outdated app',
    { appUpdateNeeded: true, ...disconnected },
    'wifi3',
    'App Update Required',
    'To use your Torvel Cooker, please update your Torvel app.',
  ],
  ['no connection to the cloud', disconnected, 'refresh', 'Connecting Failed', 'Failed to connect to cloud.'],
  [
    'a hub without a connection to the cloud',
    { ...disconnected, device: hub },
    'refresh',
    'App is Not Connected',
    'Tap here to reconnect.',
  ],
  ['a hub without probes', { device: hub }, 'add', 'No Registered Probes', 'Tap to register a probe'],
  ['a wrong clock', { hasTimeDrift: true, otaStatus: 1 }, 'infoSquare', 'Cloud Connection Failed', ''],
  ['a cook on an offline cooker', offlineCooker, 'wifi3', 'Reconnect Torvel Cooker', 'Turn on the cooker'],
  [
    'a recipe on this phone',
    { ...linked, recipeName: "Sam's & Ann's Stew", gcConnectedDeviceId: 'A' },
    'pausePadded',
    'In Use',
    "Sam's & Ann's Stew is in progress.",
  ],
  [
    'a recipe on another phone',
    { ...linked, recipeName: 'Stew' },
    'caution',
    'In Use With Another Device',
    'To continue, end the Guided Cooking',
  ],
  [
    'an error together with the harmless request to release the pressure',
    withStatus({ operating_error: 8, operating_warning: 7 }),
    'pausePadded',
    'Heater fail',
    'Your Torvel Cooker was stopped.',
  ],
  [
    "a warning about another user's cook",
    { ...withStatus({ operating_warning: 10 }), showEndCook: false },
    undefined,
    'Not Enough Liquid',
    'Your Torvel Cooker was stopped.',
  ],
  [
    'only the request to release the pressure',
    withStatus({ operating_error: 0, operating_warning: 7 }, { operating_state: State.STANDBY }),
    'playPadded',
    'Tap To Get Started',
    'Torvel Cooker On Standby',
  ],
  [
    'a cooker that hasn’t reported yet',
    { device: cooker },
    'refresh',
    'Just a second...',
    'Checking in on your appliance...',
  ],
])('status for %s', (_, input, icon, title, subtitle) => {
  const status = getStatus(input);
  // Icon and title must match exactly. An undefined icon in the table means that the banner has no
  // button.
  expect([status.icon, status.title]).toEqual([icon, title]);
  // For a string, toContain looks for a part of the text, so rows can give just its beginning. For
  // a list it would need a complete entry.
  expect(status.subtitle).toContain(subtitle);
});

test('ovens, hubs with probes and hubs affected by a wrong clock have no status', () => {
  // In order: an oven, a connected hub with one probe, and a hub that isn't connected by
  // Bluetooth.
  const silent = [{ category_id: '4' }, { ...hub, registered_list: ['A'] }, { category_id: '3' }];
  for (const device of silent) expect(getStatus({ device })).toEqual({});
  // Without the time drift this same hub asks the user to register a probe, so the empty result
  // comes from the drift alone.
  expect(getStatus({ device: hub, hasTimeDrift: true })).toEqual({});
});

/**
 * Natural release adds the advice about the lid. Keeping warm then expects two texts instead of
 * one, and so does a completed cook.
 */
const natural = { cooking_method: Method.PRESSURE, pres_release: PRESSURE_RELEASE.NATURAL };
const sousVide = { cooking_method: Method.SOUS_VIDE };
const saute = { cooking_method: Method.SEAR_SAUTE };
const lid = 'The red valve will drop when it is safe to open lid.';
const warm = 'Food can be kept warm for up to 24 hours.';

// The columns are the operating state, the cook's settings, the title, the subtitle and the icon.
// The sauté rows show how settings change one state: temp_level 2 gives "Sautéing", 3 gives
// "Searing", and flip 1 replaces "Searing" with "Flip Food". State 99 stands for a code that has
// no texts.
test.each<[number, CookerState, string, string | string[], string | undefined]>([
  [State.PENDING_COOKING, {}, 'Tap To Get Started', 'Torvel Cooker On Standby', 'playPadded'],
  [
    State.DELAY_START,
    saute,
    'Delaying Start',
    'Sear/Sauté will start when the timer expires.',
    'pausePadded',
  ],
  [State.PREHEATING, saute, 'Preheating', expect.stringContaining('oil/butter'), 'pausePadded'],
  [State.PREHEATING, sousVide, 'Preheating', expect.stringContaining('sous vide'), 'pausePadded'],
  [
    State.PREHEATING,
    { cooking_method: 2 },
    'Preheating',
    'Make sure the regulator knob is set to "Venting".',
    'pausePadded',
  ],
  [State.BUILD_PRESSURE, {}, 'Building Pressure', expect.stringContaining('“Sealed”'), 'pausePadded'],
  [State.COOKING, sousVide, 'Sous Vide', expect.stringContaining('Your food is cooking.'), 'pausePadded'],
  [State.COOKING, { ...saute, temp_level: 2 }, 'Sautéing', expect.stringContaining('Stir'), 'pausePadded'],
  [State.COOKING, { ...saute, temp_level: 3 }, 'Searing', expect.stringContaining('Stir'), 'pausePadded'],
  [
    State.COOKING,
    { ...saute, temp_level: 3, flip: 1 },
    'Flip Food',
    'For even cooking, flip your food now.',
    'pausePadded',
  ],
  [State.RELEASE_PRESSURE, natural, 'Pressure Releasing', expect.stringContaining('slower'), 'pausePadded'],
  [State.KEEP_WARM, sousVide, 'Keeping Warm', warm, 'pausePadded'],
  [State.KEEP_WARM, natural, 'Keeping Warm', [warm, lid], 'pausePadded'],
  [State.STOP, {}, 'Cooking Was Stopped', expect.stringContaining('Start/Stop on the cooker'), 'pausePadded'],
  [State.DONE, {}, 'Cooking Complete', 'Enjoy!', 'check'],
  [State.DONE, natural, 'Cooking Complete', ['Enjoy!', lid], 'check'],
  [
    State.DONE,
    { ...sousVide, post_sear: 0 },
    'Cooking Complete',
    expect.stringContaining('Remove food'),
    'check',
  ],
  [State.SLEEP, {}, 'Sleep Mode', 'Select play to wake.', 'playPadded'],
  [State.PREHEAT_DONE, sousVide, 'Preheat Complete', expect.stringContaining('Insert'), 'check'],
  [99, {}, '', '', undefined],
])('the status in state %i with %o', (operating_state, cook, title, subtitle, icon) => {
  const device = { ...cooker, state: { operating_state, ...cook } };
  // toEqual compares the whole object, so an additional value such as subtitleIntervalMs would
  // fail here. It ignores undefined properties, so the row for state 99 passes with or without an
  // icon key.
  expect(getStatus({ device })).toEqual({ title, subtitle, icon });
});

// Uses the sous vide cook without post_sear. With post_sear 0, the table above expects a single
// text and no interval.
test('advice about searing is shown longer', () => {
  const { subtitle, subtitleIntervalMs } = getStatus({
    device: { ...cooker, state: { operating_state: State.DONE, ...sousVide } },
  });
  // The length counts the texts in the list, so this expects two of them, each shown for 8000 ms.
  expect([subtitle?.length, subtitleIntervalMs]).toEqual([2, 8000]);
});
