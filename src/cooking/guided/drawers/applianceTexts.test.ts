/*
 * Checks the texts for cookers and ovens by comparing them as one line per reported state. Each
 * table pairs a report with the expected line, and includes codes without a text, missing fields
 * and times that mustn't be shown. The translations are the real ones, so a changed wording fails
 * here too.
 */
import { expect, test } from 'vitest';
import {
  COOKING_METHOD as Method,
  PRESSURE_RELEASE as Release,
  OPERATING_STATE as State,
} from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState as OvenState } from '@/base/catalogue/ovenStates';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { i18n } from '@/i18n/i18n';
import type { OvenActivity } from '@/state/device/cookReports';
import type { CookerState } from '@/state/device/types';
import { type ApplianceTexts, getCookerTexts, getOvenTexts } from './applianceTexts';

/**
 * Bound to the same namespace and prefix that `TextOptions` asks for, so the keys resolve as they
 * do in the app.
 */
const t = i18n.bind('portal', 'guidedCooking');
/**
 * Joins the texts in a fixed order, with a dash for each undefined one, so a text that appears
 * unexpectedly fails as clearly as a missing one. `isOnlyTime` isn't part of the line, so these
 * tables don't check it.
 */
const joinTexts = ({ method, setting, state, time, timeLabel }: ApplianceTexts) =>
  [method, setting, state, time, timeLabel].map((text) => text ?? '-').join(' | ');

// The first case has 3900 s, which is 3600 + 300 and so 1 hr 5 min. Pressure level 7 and method 99
// have no entry: the level is left out, while the method falls back to "Cooking". The steam case
// has both a level and a temperature, and still shows no setting. A cooking time of 0 counts as no
// time.
test.each<[CookerState, string]>([
  [
    { cooking_method: Method.PRESSURE, pres_level: 1, operating_state: State.COOKING, cooking_time: 3900 },
    'Pressure | High Pressure | Cooking | 1 hr 5 min | Total Cook Time',
  ],
  [
    { cooking_method: Method.PRESSURE, pres_level: 0, operating_state: State.BUILD_PRESSURE },
    'Pressure | Low Pressure | Building Pressure | - | -',
  ],
  [{ cooking_method: Method.PRESSURE, pres_level: 7 }, 'Pressure | - | - | - | -'],
  [
    { cooking_method: Method.SEAR_SAUTE, temp_level: 3, operating_state: State.PREHEATING },
    'Sear/Sauté | Sear | Preheating | - | -',
  ],
  [{ cooking_method: Method.SEAR_SAUTE, operating_state: State.STOP }, 'Sear/Sauté | - | Paused | - | -'],
  [
    { cooking_method: Method.SLOW_COOK, temp_level: 0, operating_state: State.KEEP_WARM },
    'Slow Cook | Low | Keep Warm | - | -',
  ],
  [
    { cooking_method: Method.SOUS_VIDE, target_temp: 135, operating_state: State.DONE },
    'Sous Vide | 57°C | Done | - | -',
  ],
  [{ cooking_method: Method.STEAM, temp_level: 1, target_temp: 212 }, 'Steam | - | - | - | -'],
  [{ cooking_method: Method.FERMENT }, 'Ferment | - | - | - | -'],
  [{ cooking_method: Method.STERILIZE }, 'Sterilize | - | - | - | -'],
  [{ cooking_method: Method.KEEP_WARM }, 'Keep Warm | - | - | - | -'],
  [{ cooking_method: 99, operating_state: State.STANDBY, cooking_time: 0 }, 'Cooking | - | - | - | -'],
  [{}, 'Cooking | - | - | - | -'],
  ...(
    [
      [Release.QUICK, 'Quick Release'],
      [Release.PULSE, 'Pulse Release'],
      [Release.NATURAL, 'Natural Release'],
      [9, 'Releasing Pressure'],
      [undefined, 'Releasing Pressure'],
    ] as const
  ).map(([pres_release, text]): [CookerState, string] => [
    { operating_state: State.RELEASE_PRESSURE, pres_release },
    `Cooking | - | ${text} | - | -`,
  ]),
])('texts for a cooker that reports %o', (cook, expected) => {
  // Celsius shows that the cooker's temperature is converted: 135 °F is about 57.2 °C, shown as
  // 57°C.
  expect(joinTexts(getCookerTexts(cook, { t, tempUnit: TEMP_UNIT.CELSIUS }))).toBe(expected);
});

/**
 * The base for most oven cases. Cases that spread it and add a shade or level also check that
 * those take precedence over its 350 °F.
 */
const bake = { cooking_method: 'METHOD_BAKE', target_cavity_temp: 350 };

// A preheating oven with a usable time shows just that time; with 0 s or 360,000 s, which is 100
// hours, it shows the method and setting instead. Shades are reported from 0 and shown from 1, so
// level 4 reads "Shade 5". A cavity temperature of 0 gives no setting.
test.each<[OvenActivity, string]>([
  [
    { state: OvenState.COOKING, state_remaining_time: 1500, settings: bake },
    'Baking | 350°F | - | 25 min | Remaining',
  ],
  [
    { state: OvenState.PREHEAT, state_remaining_time: 240, settings: bake },
    '- | - | - | 4 min | Remaining for your oven to preheat',
  ],
  [{ state: OvenState.PREHEAT, state_remaining_time: 0, settings: bake }, 'Baking | 350°F | - | - | -'],
  // No time is shown in these states: the oven reports how long it waits for the user.
  [
    { state: OvenState.PREHEAT_DONE, state_remaining_time: 420, settings: bake },
    'Baking | 350°F | - | - | -',
  ],
  [{ state: OvenState.PAUSE, state_remaining_time: 1800, settings: bake }, 'Baking | 350°F | - | - | -'],
  // No time is shown if the oven reports a very long one: it doesn't know the right time yet.
  [{ state: OvenState.PREHEAT, state_remaining_time: 360_000, settings: bake }, 'Baking | 350°F | - | - | -'],
  [{ settings: { ...bake, shade_level: 0, temp_level: 1 } }, 'Baking | Shade 1 | - | - | -'],
  [{ settings: { cooking_method: 'METHOD_TOAST', shade_level: 4 } }, 'Toasting | Shade 5 | - | - | -'],
  [{ settings: { ...bake, cooking_method: 'METHOD_BROIL', temp_level: 0 } }, 'Broiling | Low | - | - | -'],
  [{ settings: { cooking_method: 'METHOD_PROOF', target_cavity_temp: 0 } }, 'Proofing | - | - | - | -'],
  [{ state: OvenState.DONE, state_remaining_time: 60, settings: bake }, '- | - | - | - | -'],
  [{}, '- | - | - | - | -'],
])('texts for an oven that reports %o', (session, expected) => {
  // Without a unit, the oven's temperature is expected in °F.
  expect(joinTexts(getOvenTexts(session, { t, tempUnit: undefined }))).toBe(expected);
});

test('an oven’s temperature is rounded to a value that users can set, as on the oven’s page', () => {
  // 350 °F is about 176.7 °C, which plain rounding would turn into 177. The expected 176 shows
  // that the oven's own formatting is used.
  expect(getOvenTexts({ settings: bake }, { t, tempUnit: TEMP_UNIT.CELSIUS }).setting).toBe('176°C');
});
