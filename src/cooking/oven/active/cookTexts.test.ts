/*
 * Checks the texts on the card of a running cook: the title with its type, the line below it, the
 * alternating names, and the oven's temperature at the top right. `read` builds one process from a
 * flat report and derives the cook from it with the real `getActiveCook`, so the tables cover how
 * both modules work together. English texts are compared literally. The shared fragments further
 * down are combined by spreading, where the later one wins.
 */
import { expect, test } from 'vitest';
import { OPERATING_WARNING as Warning } from '@/base/catalogue/cookerCodes';
import {
  ApplianceSessionState as Appliance,
  SessionProbeStatus as ProbeStatus,
  StateReason as Reason,
  SessionCookingState as State,
} from '@/base/catalogue/ovenStates';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { i18n } from '@/i18n/i18n';
import type { CookingMethodSettings, OvenSession } from '@/state/device/cookReports';
import { getActiveCook } from './activeCook';
import {
  getActiveCookSubtitle,
  getActiveCookTitle,
  getCookAndMethodNames,
  getOvenTempLabel,
} from './cookTexts';

const t = i18n.bind('components', 'ovenActiveCook');

/**
 * Target and default cavity temperature differ, 400 and 300, so the expected text reveals which of
 * them was used.
 */
const bake = { method_id: 'bake', cooking_method: 'METHOD_BAKE', target_cavity_temp: 400 };
const probe = { probe_address: 'p1', target_temp: 145 };

interface Report extends OvenSession {
  appliance?: string;
  ovenSec?: number;
  method?: CookingMethodSettings;
  hasProbe?: boolean;
  cavity?: number;
  name?: string;
  remainingToCopy?: string;
  tempUnit?: TempUnit;
  canSkipPreheat?: boolean;
  isJustHot?: boolean;
}

/**
 * By default, the oven is cooking with 90 seconds left. `hasProbe` sets two things: the probe in
 * the settings and a food temperature of 120. A report with its own `settings` loses that probe
 * and has to add it again, as the row for the second method at 120 °F does.
 */
function read({
  appliance = Appliance.COOKING,
  ovenSec = 90,
  method = bake,
  cavity = 300,
  ...report
}: Report) {
  // Takes out the fields that aren't part of a session, so that only real session fields are
  // spread into it.
  const { hasProbe, name, remainingToCopy, tempUnit, canSkipPreheat, isJustHot, ...session } = report;
  const settings = { cooking_methods: [method], ...(hasProbe && { probe }) };
  const process = {
    name,
    applianceSession: { state: appliance, state_remaining_time: ovenSec, cavity_temp: cavity },
    cookingSessions: [{ state: State.COOKING, settings, ...session }],
  };
  const cook = getActiveCook({ process, isConnected: true, hasShownConfetti: true, hasStep: false });
  const internalTemp = hasProbe ? 120 : undefined;
  const corner = { canSkipPreheat: !!canSkipPreheat, isJustHot: !!isJustHot };
  return { cook, process, internalTemp, tempUnit, remainingToCopy, ...corner };
}

const paused = { state: State.PAUSE };
/**
 * Has no `probe_status`, so the title falls back to the text for the warning itself, 'Weak
 * Signal', and the line below stays empty. Rows add a status to get the texts for that status.
 */
const probeWarning = { ...paused, hasProbe: true, operating_warning: Warning.PROBE_WARNING };
/**
 * The food temperature of 120 still reaches the functions, but must not be shown once the probe
 * has lost its connection.
 */
const withoutProbe = { hasProbe: true, temp_based: 1, probe_status: ProbeStatus.LOST_COMM };
const nobodyNear = { operating_warning: Warning.IDLE_WARNING, local_ack_timer: 240 };
/**
 * Despite `State.PAUSE`, this must not count as a paused cook: the title is expected as plain
 * text, not as a warning.
 */
const secondWaits = {
  ...paused,
  state_reason: Reason.WAITING_APPLIANCE_START,
  settings: { cooking_methods: [bake, bake] },
};
const done = {
  appliance: Appliance.DONE,
  state: State.COOKING_DONE,
  state_reason: Reason.WAITING_FOOD_REMOVAL,
};

// The rows follow the precedence in the code: an error beats the question whether the user is
// nearby, which in turn beats a pause. A cook ended on the oven has no error code and borrows the
// title of `ABORT_ON_NACK`. An empty title means that the card shows the remaining time. Without
// its probe, a cook with 600 seconds left does so, while one with an unusable time shows '--- m',
// because 0:00 would look like finished food.
test.each<[string, Report, string, string]>([
  ['failed', { operating_error: 2, ...nobodyNear }, 'error', 'Preheat Fail'],
  ['was ended on the oven', { state: State.TERMINATED }, 'error', 'Cook Session Stopped'],
  ['asks whether the user is nearby', { ...nobodyNear, ...paused }, 'warning', 'Are You Nearby?'],
  [
    'is paused because the door is open',
    { ...paused, operating_warning: Warning.DOOR_OPEN },
    'warning',
    'Close Door',
  ],
  [
    'asks whether the user is still there',
    { ...paused, operating_warning: Warning.IDLE_WARNING },
    'warning',
    'Still There?',
  ],
  [
    'has lost its probe',
    { ...probeWarning, probe_status: ProbeStatus.LOST_COMM },
    'warning',
    'Probe Disconnected',
  ],
  [
    'has an overheated probe',
    { ...probeWarning, probe_status: ProbeStatus.OVERHEAT },
    'error',
    'Probe Overheating',
  ],
  ['has a probe with a weak signal', probeWarning, 'warning', 'Weak Signal'],
  ['waits to start its second method', secondWaits, 'text', '0:00'],
  [
    'waits to start its second method, with the food at 120 °F',
    { ...secondWaits, temp_based: 1, settings: { ...secondWaits.settings, probe }, hasProbe: true },
    'text',
    '120°F',
  ],
  ['rests', { appliance: Appliance.DONE, state: State.REST }, 'text', 'Resting'],
  ['preheats', { appliance: Appliance.PREHEAT }, 'text', '300°F'],
  ['has preheated', { appliance: Appliance.PREHEAT_DONE }, 'text', '400°F'],
  ['ends at a food temperature', { hasProbe: true, temp_based: 1 }, 'text', '120°F'],
  [
    'ends at a food temperature, but has lost its probe',
    { ...withoutProbe, state_remaining_time: 600 },
    'text',
    '',
  ],
  [
    'ends at a food temperature, but has no probe and no time',
    { ...withoutProbe, state_remaining_time: 360_000 },
    'text',
    '--- m',
  ],
  ['has ended after a set time', { hasProbe: true, ...done }, 'text', '120°F'],
  ['ends after a set time', { hasProbe: true }, 'text', ''],
])('title of a cook that %s', (_, report, type, value) => {
  expect(getActiveCookTitle(read(report), t)).toEqual({ type, value });
});

// A countdown takes 240 from `local_ack_timer` if the cook has to be confirmed on the oven, and
// otherwise the 90 seconds of the appliance. The Celsius row pins the rounding: 350 °F is about
// 176.7 °C, but the text says 176. The last rows have an appliance that isn't cooking, so
// 'Remaining' comes from the food removal or the waiting second method, and resting gets no text.
test.each<[string, Report, ReturnType<typeof getActiveCookSubtitle> | RegExp]>([
  ['overheated', { operating_error: 1 }, /^For your safety, we’ve paused/],
  [
    'ended because nobody confirmed it',
    { operating_error: 10, state_reason: Reason.APPLIANCE_TERMINATE_ON_LOCAL_NACK },
    /requires confirmation/,
  ],
  [
    'has an overheated probe',
    { ...probeWarning, probe_status: ProbeStatus.OVERHEAT },
    /detecting excessive heat/,
  ],
  ['has a probe with a weak signal', probeWarning, ''],
  ['asks whether the user is nearby', nobodyNear, { remainingTime: 240, origin: 'localAckWarning' }],
  [
    'is paused because the door is open',
    { ...paused, operating_warning: Warning.DOOR_OPEN },
    { remainingTime: 90, origin: 'closeDoor' },
  ],
  [
    'asks whether the user is still there',
    { ...paused, operating_warning: Warning.IDLE_WARNING },
    { remainingTime: 90, origin: 'idleWarning' },
  ],
  [
    'preheats to a temperature that is rounded in Celsius',
    {
      appliance: Appliance.PREHEAT,
      tempUnit: TEMP_UNIT.CELSIUS,
      method: { ...bake, target_cavity_temp: 350 },
    },
    'Preheating until 176°C',
  ],
  ['ends at a food temperature', { hasProbe: true, temp_based: 1 }, 'Target 145°F'],
  ['has a step ahead', { remainingToCopy: 'Flip Food' }, 'Remaining to Flip Food'],
  ['cooks', {}, 'Remaining'],
  ['is done', { ...done, remainingToCopy: 'Remove Food' }, 'Remaining to Remove Food'],
  ['waits to start its second method', { appliance: Appliance.PAUSE, ...secondWaits }, 'Remaining'],
  ['rests', { appliance: Appliance.DONE, state: State.REST }, ''],
])('line below the title of a cook that %s', (_, report, text) => {
  const subtitle = getActiveCookSubtitle(read(report), t);
  // Long descriptions are matched by a fragment, while short texts and countdowns have to be
  // equal.
  if (text instanceof RegExp) expect(subtitle).toMatch(text);
  else expect(subtitle).toEqual(text);
});

// A preset of the method replaces the name of the process, so 'Pizza' is shown and not 'Salmon'.
// Resting food yields one empty string, not an empty list.
test.each<[string, Report, string[]]>([
  ['with a function', {}, ['Baking']],
  ['from a preset', { name: 'Salmon' }, ['Salmon', 'Baking']],
  [
    'that reheats food',
    { name: 'Salmon', method: { cooking_method: 'METHOD_REHEAT', cooking_preset: 'PIZZA' } },
    ['Pizza', 'Reheating'],
  ],
  ['whose food rests', { state: State.REST }, ['']],
])('name of a cook %s', (_, report, texts) => {
  expect(getCookAndMethodNames(read(report), t)).toEqual(texts);
});

/**
 * Must be 0, not missing: without the field, the target temperature is shown and there is no
 * arrow.
 */
const heating = { show_target_cavity_temp: 0 };

// Skipping the preheating replaces the temperature. The arrow compares the cavity with the target
// of 400: up at 300, down at 420. Levels count from zero, so `temp_level` 0 is a valid 'Low' and
// `shade_level` 2 reads 'Shade 3'. The rows with a level replace the whole method and therefore
// have no target.
test.each<[string, Report, string, string | undefined]>([
  ['preheats', { appliance: Appliance.PREHEAT, canSkipPreheat: true, ...heating }, 'Skip Preheat', undefined],
  ['preheats for another user', { appliance: Appliance.PREHEAT }, '400°F', undefined],
  ['heats up', heating, '300°F', 'arrowUp'],
  ['cools down', { ...heating, cavity: 420 }, '420°F', 'arrowDown'],
  ['has just reached its temperature', { isJustHot: true }, '400°F', 'checkMark'],
  ['has a probe', { hasProbe: true }, '400°F', 'miniOven'],
  ['rests', { hasProbe: true, state: State.REST }, '', undefined],
  ['broils', { method: { temp_level: 0 } }, 'Low', undefined],
  ['toasts', { method: { shade_level: 2 } }, 'Shade 3', undefined],
])('text and icon at the top right for a cook that %s', (_, report, text, icon) => {
  const corner = getOvenTempLabel(read(report), t);
  // Compares only the icon's name, so the animation of the arrows isn't covered here.
  expect([corner.text, corner.icon?.name]).toEqual([text, icon]);
});
