/*
 * Checks the pure functions behind the progress bar and the times of a running cook. The helper
 * `read` turns a flat report into a process, lets `getActiveCook` derive the cook from it, and
 * returns both in the shape that the functions take. Since the cook isn't mocked, a change in
 * `activeCook` can make these tables fail too. The clock texts rest on two shared settings: the
 * stubbed time zone and the fixed timestamp of the report.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import {
  ApplianceSessionState as Appliance,
  StateReason as Reason,
  SessionCookingState as State,
} from '@/base/catalogue/ovenStates';
import { i18n } from '@/i18n/i18n';
import type { OvenSession } from '@/state/device/cookReports';
import { getActiveCook } from './activeCook';
import { getBarText, getEstimatedTime, getOvenWaitTime, getSegmentProgress, getSegments } from './cookBar';

// The expected clock times are local. New York is five hours behind UTC in January, so the report
// of 23:00 UTC counts as Thursday, 6 pm.
vi.stubEnv('TZ', 'America/New_York');
const t = i18n.bind('components', 'ovenActiveCook');

const bake = { method_id: 'bake', cooking_method: 'METHOD_BAKE', cooking_time: 1500 };
const probe = { probe_address: 'p1', target_temp: 140 };
/**
 * Both the probe and `temp_based` are needed before progress is measured by food temperature.
 * `settings` replaces the default object of `read` as a whole, so the method has to be repeated
 * here.
 */
const withProbe = { temp_based: 1, settings: { cooking_methods: [bake], probe } };

/**
 * `ovenSec` is the remaining time of the appliance, as opposed to `state_remaining_time`, which
 * belongs to the cooking session.
 */
interface Report extends OvenSession {
  appliance?: string;
  ovenSec?: number;
  internalTemp?: number;
}

/**
 * Fields that aren't named here go into the session and are spread last, so a row can override the
 * default settings.
 */
function read({ appliance = Appliance.COOKING, ovenSec, internalTemp, ...session }: Report) {
  const process = {
    timestamp: Date.UTC(2026, 0, 1, 23, 0),
    applianceSession: { state: appliance, state_remaining_time: ovenSec },
    cookingSessions: [{ settings: { cooking_methods: [bake] }, ...session }],
  };
  const cook = getActiveCook({ process, isConnected: true, hasShownConfetti: true, hasStep: true });
  return { cook, process, internalTemp };
}

/**
 * The pairs hold a segment's length and its completed percentage. The first one below 100 is the
 * current segment, here index 1 at 25 percent.
 */
const half: OvenSession = {
  cooking_progress: [
    [60, 100],
    [40, 25],
  ],
};
/**
 * With no segment below 100, the index becomes the number of segments, 1, which lies past the last
 * segment and fills the bar.
 */
const whole: OvenSession = { cooking_progress: [[100, 100]] };

// In the row with an initial temperature, the food has gone from 40 to 90 on its way to 140, so 50
// of 100 degrees make 50 percent. Without the initial temperature, the segment's own 25 percent is
// used. A finished cook keeps its index but has no percentage, because the appliance is no longer
// cooking and the food isn't resting.
test.each<[string, Report, number, number | undefined]>([
  ['cooks', half, 1, 25],
  ['preheats', { ...half, appliance: Appliance.PREHEAT }, 0, undefined],
  ['rests', { ...half, appliance: Appliance.DONE, state: State.REST }, 1, 25],
  [
    'waits for the food to be taken out',
    { ...half, appliance: Appliance.DONE, state: State.COOKING_DONE },
    1,
    undefined,
  ],
  ['has reached its end', whole, 1, undefined],
  ['is over', { ...whole, appliance: Appliance.DONE, state: State.COOKING_DONE }, 1, undefined],
  ['reports no progress', {}, 0, undefined],
  ['ends at a food temperature', { ...half, ...withProbe, initial_temp: 40, internalTemp: 90 }, 1, 50],
  [
    'ends at a food temperature, but didn’t report the initial one',
    { ...half, ...withProbe, internalTemp: 90 },
    1,
    25,
  ],
])('progress of a cook that %s', (_, report, currentIndex, currentProgress) => {
  expect(getSegmentProgress(read(report))).toEqual({ currentIndex, currentProgress });
});

test('the bar has the segments that the oven reports, or a single one', () => {
  expect([half, {}].map((report) => getSegments(read(report).process))).toEqual([[60, 40], [1]]);
});

const alert = { notification_id: 'flip', is_running: 1, remaining_time: 300 };

// The order of the checks matters: a pause wins over an alert, and preheating shows the 1500
// seconds of the method, not the 9999 that remain. An end on the same day has no weekday: 3900
// seconds after 6 pm is 7:05 pm. Thirty hours lead to midnight on Saturday, so the weekday is
// added.
test.each<[string, Report, string]>([
  ['is paused', { state: State.PAUSE, operating_warning: 1 }, 'Paused'],
  [
    'waits for the user at an alert',
    { state_reason: Reason.WAITING_NOTIF_ACK, state_notification: alert },
    'Paused',
  ],
  ['preheats', { appliance: Appliance.PREHEAT, remaining_cooking_time: 9999 }, '25m'],
  ['has an alert ahead', { state_notification: alert, remaining_cooking_time: 3900 }, '1h 5m'],
  ['cooks', { remaining_cooking_time: 3900 }, '07:05pm'],
  ['dries food for 30 hours', { remaining_cooking_time: 108_000 }, 'Sat 12:00am'],
  ['doesn’t know its remaining time', { remaining_cooking_time: 360_000 }, '--- m'],
  ['rests', { appliance: Appliance.DONE, state: State.REST, state_remaining_time: 600 }, '06:10pm'],
])('text beside the bar of a cook that %s', (_, report, text) => {
  expect(getBarText(read(report), t)).toBe(text);
});

test('in French, the end time has the French format', () => {
  const language = vi.spyOn(i18n, 'language', 'get').mockReturnValue('fr-CA');
  // Restores the language even if an expectation below fails, so that later tests still get
  // English texts.
  onTestFinished(() => language.mockRestore());
  expect(getBarText(read({ remaining_cooking_time: 3900 }), t)).toMatch(/^19\sh\s05$/);
  // 25 hours after Thursday, 6 pm is Friday, 7 pm. `\s` also matches the non-breaking spaces that
  // French formats may contain.
  expect(getBarText(read({ remaining_cooking_time: 90_000 }), t)).toMatch(/^ven\. 19\sh\s00$/);
});

const waiting = (ack_remaining_time: number) => ({ last_notification: 'flip', ack_remaining_time });

// The limit of 60 seconds is inclusive. At 61, the time of the alert is ignored and the 50 seconds
// of the oven count instead; if both are 61, there is no countdown. Food removal has none either,
// even with 50 seconds left.
test.each<[Report, number | undefined]>([
  [{ state_notification: waiting(60), ovenSec: 50 }, 60],
  [{ state_notification: waiting(61), ovenSec: 50 }, 50],
  [{ state_notification: waiting(61), ovenSec: 61 }, undefined],
  [{ state: State.COOKING_DONE, state_reason: Reason.WAITING_FOOD_REMOVAL, ovenSec: 50 }, undefined],
  [{ state: State.TERMINATED, ovenSec: 50 }, undefined],
])('with %j, the user has %s seconds to respond', (report, seconds) => {
  expect(getOvenWaitTime(read(report))).toBe(seconds);
});

// An alert's time goes before the oven's, so 30 seconds win over 400. The last unit decides
// between singular and plural: 61 minutes leave 1 after the hour and 60 minutes are exactly 1
// hour, both singular, while 120 minutes give 2 hours. The last row neither preheats nor ends at a
// food temperature, so its text is empty.
test.each<[Report, string]>([
  [
    { appliance: Appliance.PREHEAT, ovenSec: 400, state_notification: { ...alert, remaining_time: 30 } },
    'in ~1 min',
  ],
  [{ appliance: Appliance.PREHEAT, ovenSec: 400 }, 'in ~7 mins'],
  [{ ...withProbe, state_remaining_time: 3600 }, 'in ~1 hr'],
  [{ ...withProbe, state_remaining_time: 3660 }, 'in ~1 hr, 1 min'],
  [{ ...withProbe, state_remaining_time: 7200 }, 'in ~2 hrs'],
  [{ appliance: Appliance.PREHEAT }, 'in -- mins'],
  [{ ...withProbe, state_remaining_time: 89 }, 'in ~1 min'],
  [{ ovenSec: 400 }, ''],
])('the remaining time of %j is estimated as "%s"', (report, text) => {
  expect(getEstimatedTime(read(report), t)).toBe(text);
});
