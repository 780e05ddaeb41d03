/*
 * Checks the texts, icons and colors that progress cards show for cookers, ovens and probes, in
 * the wording of the i18n strings. Each reader function lays a case's few changes over a fixed
 * report, calls the text functions with the fixed clock `NOW`, and flattens the result to an array
 * that a table row can list. Expected times are thus plain arithmetic on the reported numbers and
 * the report's age, which is 100 seconds for cookers and ovens unless a case changes it, and 10
 * seconds for probes. The step timer of recipes comes last and counts from an end timestamp
 * instead of a report.
 */
import { expect, test } from 'vitest';
import { FOUR_LEVEL, COOKING_METHOD as Method, OPERATING_STATE as State } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { StateReason } from '@/base/catalogue/ovenStates';
import { i18n } from '@/i18n/i18n';
import type { OvenSession } from '@/state/device/cookReports';
import type { CookerState, DeviceStatus } from '@/state/device/types';
import { CookConnection } from '@/state/process/cookConnection';
import type { CookProcess } from '@/state/process/types';
import { getCookerTexts, getCookerTimerText } from './cookerTexts';
import { getStepTimerText } from './guidedStep';
import { getOvenCookTexts } from './ovenTexts';
import { ovenRoast, steak } from './testing';
import { getThermometerCookTexts } from './thermometerTexts';

/**
 * In milliseconds, but a multiple of 1000, so that `NOW / 1000` is a whole `time_stamp` in
 * seconds.
 */
const NOW = 1_700_000_100_000;
/**
 * The two times add up to 3900 seconds, the total of 1 hr 5 min. As the report is 100 seconds old,
 * a running countdown shows 3300 - 100 = 3200 seconds, which is 00:53:20.
 */
const reported = { time_stamp: NOW / 1000 - 100, state_elapsed_time: 600, state_remaining_time: 3300 };
const GUIDED = COOKING_CATEGORY.GUIDED_COOKING;

/**
 * `cook` replaces fields of the default report, even with an explicit undefined, while `status`
 * lands beside the cook on the device itself. The order of the returned array matters: the tables
 * list it, and one test picks the timer by its index 4.
 */
function readCooker(cook: CookerState, status: DeviceStatus = {}, isConnected = true) {
  const cookerState = { cook: { ...reported, ...cook }, isConnected, ...status };
  const t = i18n.bind('common', 'cookerProgress');
  const { status: text, subStatus, icon, iconVariant } = getCookerTexts(cookerState, t);
  return [text, subStatus, icon, iconVariant, getCookerTimerText(cookerState, NOW, t)];
}

/**
 * With `gc_link` set, searing shows On or Off where other cooks show their total time.
 */
const linked = { cooking_method: Method.SEAR_SAUTE, gc_link: 1 };
const total = 'Total: 1 hr 5 min';

// Countdowns stop at zero: 60 seconds left in a report that is 100 seconds old give 00:00:00, with
// a total of 600 + 60 seconds, or 11 min. Keeping warm counts up: 600 + 100 gives 00:11:40, and
// without a timestamp the elapsed 600 seconds are shown as they are. A quick release counts its
// elapsed field down: 10 - 4 leaves 6 seconds. `flip` is 1 in both of the last cases, so
// `temp_level` is what keeps the first at "Searing".
test.each<[string, CookerState, unknown[]]>([
  [
    'cooks under pressure',
    { operating_state: State.COOKING },
    ['Pressure Cooking', total, 'cookPressure', 'secondary', '00:53:20'],
  ],
  [
    'should have finished by now',
    { operating_state: State.COOKING, cooking_method: Method.STEAM, state_remaining_time: 60 },
    ['Steaming', 'Total: 11 min', 'cookSteam', 'primary', '00:00:00'],
  ],
  [
    'keeps food warm',
    { operating_state: State.KEEP_WARM },
    ['Keeping Warm', 'Total: 24 hrs', 'cookKeepWarm', 'primary', '00:11:40'],
  ],
  [
    'keeps food warm without reporting since when',
    { operating_state: State.KEEP_WARM, time_stamp: undefined },
    ['Keeping Warm', 'Total: 24 hrs', 'cookKeepWarm', 'primary', '00:10:00'],
  ],
  [
    'preheats',
    { operating_state: State.PREHEATING, state_progress_percent: 45 },
    ['Preheating', '45%', 'cookSaute', 'primary', undefined],
  ],
  [
    'opens its valve',
    { operating_state: State.RELEASE_PRESSURE, state_elapsed_time: 10, time_stamp: NOW / 1000 - 4 },
    ['Releasing Pressure', 'Quick', 'releaseQuick', 'tertiary', '00:00:06'],
  ],
  [
    'has opened its valve',
    { operating_state: State.RELEASE_PRESSURE, state_elapsed_time: 11 },
    ['Releasing Pressure', 'Quick', 'releaseQuick', 'tertiary', undefined],
  ],
  [
    'releases its pressure naturally',
    { operating_state: State.RELEASE_PRESSURE, pres_release: 2 },
    ['Releasing Pressure', 'Natural', 'releaseNatural', 'tertiary', 'Ongoing'],
  ],
  [
    'sears for a recipe',
    { operating_state: State.COOKING, ...linked },
    ['Sear / Sauté', 'On', 'cookSaute', 'tertiary', '00:53:20'],
  ],
  [
    'has seared for a recipe',
    { operating_state: State.STOP, ...linked },
    ['Sear / Sauté', 'Off', 'cookSauteOff', 'secondary', undefined],
  ],
  [
    'sears at high heat',
    {
      operating_state: State.COOKING,
      cooking_method: Method.SEAR_SAUTE,
      temp_level: FOUR_LEVEL.HIGH,
      flip: 1,
    },
    ['Searing', total, 'cookSaute', 'primary', '00:53:20'],
  ],
  [
    'asks the user to turn the food',
    { operating_state: State.COOKING, cooking_method: Method.SEAR_SAUTE, flip: 1 },
    ['Flip Food', total, 'cookSaute', 'primary', '00:53:20'],
  ],
])('shows the right texts for a cooker that %s', (_, cook, texts) => {
  expect(readCooker(cook)).toEqual(texts);
});

// These codes belong to the device, not to its `cook`. The first two hide the countdown, while the
// third lets it go on.
test.each([
  ['an error', { operating_error: 4 }, undefined],
  ['a missing lid', { operating_warning: 3 }, undefined],
  ['pressure to release', { operating_warning: 7 }, '00:53:20'],
])('with %s the timer of a cooker shows %s', (_, status, timer) => {
  expect(readCooker({ operating_state: State.COOKING }, status)[4]).toBe(timer);
});

// The icon stays that of pressure cooking; the total and the timer are what disappears.
test('a disconnected cooker shows no running time', () => {
  expect(readCooker({ operating_state: State.COOKING }, {}, false)).toEqual([
    'Disconnected',
    '',
    'cookPressure',
    'secondary',
    undefined,
  ]);
});

interface OvenReport {
  session?: OvenSession;
  isConnected?: boolean;
  process?: CookProcess;
}

/**
 * The state goes into the appliance session, `session` into the first cooking session, and
 * `process` over the cook as a whole. These merges are shallow, so a case with its own `settings`
 * also drops the roast's cooking methods.
 */
function readOven(state: string, { session, isConnected = true, process }: OvenReport = {}) {
  const roast = ovenRoast(NOW - 100_000);
  const cook = {
    ...roast,
    applianceSession: { ...roast.applianceSession, state },
    cookingSessions: [{ ...roast.cookingSessions?.[0], ...session }],
    ...process,
  };
  const t = i18n.bind('common', 'ovenProgress');
  const texts = getOvenCookTexts({ process: cook, isConnected, now: NOW }, t);
  const { status, subStatus, iconVariant, timer, estimatedTime } = texts;
  // An estimate and a countdown share the last place of the array. The estimate wins if both
  // exist.
  return [status, subStatus, iconVariant, estimatedTime ?? timer];
}

/**
 * Replaces the cook by time with one that ends at a food temperature, for which the oven reports
 * an estimate in seconds.
 */
const probeCook = (seconds: number): OvenSession => ({
  temp_based: 1,
  state_remaining_time: seconds,
  settings: { probe: { probe_address: 'p2', target_temp: 165 } },
});

// Waiting for the user freezes the countdown: the reported 3300 seconds stay 00:55:00 although the
// report is 100 seconds old. Offline ovens show "Disconnected", but an operating error takes
// precedence over that. Estimates of probe cooks aren't reduced by the report's age: 3900 seconds
// give ~1h 5m, 30 seconds are shown as one minute, and 0 means that there is no estimate yet.
test.each<[string, string, OvenReport, unknown[]]>([
  ['roasts', 'APPL_STATE_COOKING', {}, ['Roasting', total, 'primary', '00:53:20']],
  ['keeps food warm', 'APPL_STATE_KEEP_WARM', {}, ['Keeping Warm', 'Total: 4 hr', 'primary', '00:11:40']],
  [
    'keeps food warm without reporting since when',
    'APPL_STATE_KEEP_WARM',
    { process: { timestamp: undefined } },
    ['Keeping Warm', 'Total: 4 hr', 'primary', '00:10:00'],
  ],
  [
    'lets the food rest',
    'APPL_STATE_IDLE',
    { session: { state: 'SESSION_STATE_RESTING' } },
    ['Resting', '', 'primary', '00:53:20'],
  ],
  [
    'waits for the Start button',
    'APPL_STATE_ATTENDED_BLOCK',
    {},
    ['Awaiting Action', total, 'primary', undefined],
  ],
  [
    'is offline',
    'APPL_STATE_COOKING',
    { isConnected: false },
    ['Disconnected', undefined, 'secondary', undefined],
  ],
  [
    'has stopped due to an error',
    'APPL_STATE_COOKING',
    { isConnected: false, session: { operating_error: 8 } },
    ['Cook Session Stopped', undefined, 'secondary', undefined],
  ],
  [
    'waits until the user has turned the food',
    'APPL_STATE_COOKING',
    { session: { state_reason: StateReason.WAITING_NOTIF_ACK } },
    ['Roasting', total, 'primary', '00:55:00'],
  ],
  [
    'has paused because its probe failed',
    'APPL_STATE_PAUSE',
    { session: { state: 'SESSION_STATE_PAUSE', operating_warning: 16, probe_status: 2 } },
    ['Probe Sensor Failure', undefined, 'secondary', undefined],
  ],
  [
    'continues without its broken probe',
    'APPL_STATE_COOKING',
    { session: { operating_warning: 16, probe_status: 2 } },
    ['Probe Sensor Failure', undefined, 'secondary', undefined],
  ],
  [
    'has paused because its door is open',
    'APPL_STATE_PAUSE',
    { session: { state: 'SESSION_STATE_PAUSE', operating_warning: 1 } },
    ['Close Door', undefined, 'secondary', undefined],
  ],
  [
    'cooks with a probe',
    'APPL_STATE_PREHEAT_DONE',
    { session: probeCook(3900) },
    ['Preheating', undefined, 'primary', '~1h 5m remain'],
  ],
  [
    'is about to reach its probe’s target',
    'APPL_STATE_PREHEAT_DONE',
    { session: probeCook(30) },
    ['Preheating', undefined, 'primary', '~1m remain'],
  ],
  [
    'hasn’t calculated the remaining time yet',
    'APPL_STATE_PREHEAT_DONE',
    { session: probeCook(0) },
    ['Preheating', undefined, 'primary', 'Calculating...'],
  ],
  [
    'has finished cooking with a probe',
    'APPL_STATE_DONE',
    { session: { ...probeCook(0), state: 'SESSION_STATE_COMPLETE' } },
    ['Cooking Complete', undefined, 'primary', undefined],
  ],
  [
    'cooks a recipe',
    'APPL_STATE_COOKING',
    { process: { type: GUIDED } },
    ['Roasting', total, 'primary', undefined],
  ],
])('shows the right texts for an oven that %s', (_, state, report, texts) => {
  expect(readOven(state, report)).toEqual(texts);
});

/**
 * `remaining` is separate from `changes` because `steak` writes it to two places: the time until
 * the alert and the time of the whole cook.
 */
function readProbe(
  changes: CookProcess = {},
  { link = CookConnection.Connected, remaining = 3900 }: { link?: CookConnection; remaining?: number } = {},
) {
  const process = { ...steak(NOW - 10_000, remaining), ...changes };
  const t = i18n.bind('common', 'thermometerProgress');
  const texts = getThermometerCookTexts({ process, link, now: NOW }, t);
  // At most one of `timer` and `timerText` is defined, so a single place in the array is enough
  // for both.
  return [texts.status, texts.timer ?? texts.timerText, texts.borderColor];
}

/**
 * Replaces the whole notification but leaves `remaining_cooking_time` at 3900 seconds. That is why
 * cases with a `remaining_time` of 0 still expect "1 h 5 m remain".
 */
const at = (notification_id: string, remaining_time = 0, is_running = 1) => ({
  state_notification: { notification_id, remaining_time, is_running },
});
const normalColor = 'borderSecondary';
const alertColor = 'borderDestructivePrimary';

// The rules come in the order flip, remove, rest, closing. A rule that isn't running yet shows the
// action of the rule before it, so "remove" gives "Flip Food" and "rest" gives "Remove From Heat".
// While resting, the 10 seconds since the report count: 309 - 10 = 299 seconds, or 04m 59s.
// Warning 11 yields "Disconnected" even though the link is intact. The alert "rise" isn't part of
// the plan, so the confirmed "flip" before it has to supply the status.
test.each<[string, CookProcess, unknown[]]>([
  ['hasn’t reached the alert to turn the food', {}, ['Flip Food', '1 h 5 m remain', normalColor]],
  ['waits until the food is on the heat', at('flip', 0, 0), ['Place Food', '1 h 5 m remain', normalColor]],
  [
    'waits until the user confirms that the food was turned',
    at('remove', 0, 0),
    ['Flip Food', '1 h 5 m remain', normalColor],
  ],
  ['is near its end', at('remove', 900), [undefined, '15 m remain', normalColor]],
  [
    'has a weak signal',
    { ...at('remove', 900), operating_warning: 16 },
    ['Weak Signal', '15 m remain', 'borderDestructiveSecondary'],
  ],
  ['waits until the food is off the heat', at('rest', 0, 0), ['Remove From Heat', undefined, normalColor]],
  ['rests', at('rest', 309), ['Resting', '04m 59s', normalColor]],
  ['rests for an unknown time', at('rest', 400_000), ['Resting', undefined, normalColor]],
  ['is over', at('closing', 200), ['Enjoy your food', undefined, normalColor]],
  [
    'has lost the connection to its probe',
    { operating_warning: 11 },
    ['Disconnected', undefined, alertColor],
  ],
  [
    'has had its alert confirmed',
    { ...at('remove'), triggered_notification: { notification_id: 'flip' }, confirmedEvent: 'flip' },
    ['Flip Food', '1 h 5 m remain', normalColor],
  ],
  [
    'has had its alert confirmed before an alert about the air temperature',
    {
      ...at('remove'),
      triggered_notification: { notification_id: 'rise' },
      session_notifications: [{ notification_id: 'rise' }],
      prevTriggeredNotificationId: 'flip',
      confirmedEvent: 'flip',
    },
    ['Flip Food', '1 h 5 m remain', normalColor],
  ],
  ['belongs to a recipe', { type: GUIDED, gcStatus: 'Active' }, ['Active', '1 h 5 m remain', normalColor]],
])("shows the right texts for a probe's cook that %s", (_, changes, texts) => {
  expect(readProbe(changes)).toEqual(texts);
});

// The last value is 99 hours, which is beyond what counts as a usable estimate.
test.each([
  [3900, '1 h 5 m remain'],
  [3600, '1 h remain'],
  [59, '< 1 min remain'],
  [356_400, 'Calculating...'],
])('%i seconds until an alert are shown as "%s"', (remaining, text) => {
  expect(readProbe({}, { remaining })[1]).toBe(text);
});

// A lost link also hides the countdown of a resting steak. With a lost probe, the hub's own
// warning replaces the general "Disconnected". A link that is still awaited doesn't count as lost.
test.each<[CookConnection, CookProcess, unknown[]]>([
  [CookConnection.PhoneOffline, {}, ['Disconnected', undefined, alertColor]],
  [CookConnection.ApplianceLost, at('rest', 309), ['Disconnected', undefined, alertColor]],
  [CookConnection.ProbeLost, {}, ['Disconnected', undefined, alertColor]],
  [CookConnection.ProbeLost, { operating_warning: 12 }, ['Sensor Operating Error', undefined, alertColor]],
  [CookConnection.Awaited, {}, ['Flip Food', '1 h 5 m remain', normalColor]],
])('the card of a probe\'s cook shows the right status for the link "%s"', (link, changes, texts) => {
  expect(readProbe(changes, { link })).toEqual(texts);
});

// The link is the same in all three calls. Only the recipe without `inSession` keeps its own
// status.
test("a disconnected hub is no error for a recipe that hasn't started to cook", () => {
  const status = (process: CookProcess) => readProbe(process, { link: CookConnection.ApplianceLost })[0];
  const waiting = { type: GUIDED, gcStatus: 'Preview' };
  expect([status({}), status(waiting), status({ ...waiting, inSession: true })]).toEqual([
    'Disconnected',
    'Preview',
    'Disconnected',
  ]);
});

// Fractions of a second are cut off: 65,900 ms show as 00:01:05. A paused timer uses its frozen
// 30,900 ms and ignores the end timestamp, which would give zero here. While pressure builds up,
// no time is shown even though an end is set.
test.each([
  [{ endTimestamp: NOW + 65_900 }, '00:01:05'],
  [{ endTimestamp: NOW - 1 }, '00:00:00'],
  [{ pause: true, frozenRemainingTime: 30_900, endTimestamp: NOW }, '00:00:30'],
  [{ endTimestamp: NOW + 65_900, multiStep: State.BUILD_PRESSURE }, undefined],
])('the step timer %j shows %s', (timer, text) => {
  expect(getStepTimerText({ timerId: 't', ...timer }, NOW)).toBe(text);
});
