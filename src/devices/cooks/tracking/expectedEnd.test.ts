/*
 * Checks when a cook is expected to end, whether that time is only an estimate, and until when its
 * outcome matters. Small builders create records of oven, cooker and hub cooks, and the table
 * pairs them with the expected results in hours after the report. The records go straight to the
 * two functions, while the store only supplies the devices, whose models tell the kinds of
 * appliance apart.
 */
import { expect, test } from 'vitest';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import type { CookProcess } from '@/state/process/types';
import type { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import { getExpectedCookEnd, getOutcomeExpiry } from './expectedEnd';

/**
 * The tests count from this fixed time and never read the clock, so the results don't depend on
 * when they run.
 */
const reportedAt = Date.parse('2026-05-01T08:00:00Z');
const HOUR = 3600;
/**
 * Stands for a remaining time that the appliance doesn't know. The cases that use it expect no end
 * at all.
 */
const UNKNOWN = 100 * HOUR;

const uniqueDevices = {
  oven: { device: { model_number: 'TV11' } },
  pot: { device: { model_number: 'TP21-6-WIFI' } },
  hub: { device: { model_number: 'TV12-2B-HUB' } },
};

/**
 * `stageSec` is what remains of the current stage, and `cookSec` what remains of the cooking. A
 * preheating oven with 1 and 2 hours ends after 1 + 2 = 3 hours, but a paused one after 2, as its
 * stage isn't added.
 */
const bake = (
  state: keyof typeof ApplianceSessionState,
  stageSec: number,
  cookSec: number,
  settings = {},
) => ({
  deviceId: 'oven',
  applianceSession: { state: ApplianceSessionState[state], state_remaining_time: stageSec },
  cookingSessions: [{ remaining_cooking_time: cookSec, settings }],
});
/**
 * One of the two remaining hours belongs to the first method. `auto_start` doesn't move the end,
 * but in a recipe it decides whether the end is an estimate, because without it the second method
 * waits for the user.
 */
const proofFirst = (auto_start: boolean) =>
  bake('COOKING', HOUR, 2 * HOUR, { cooking_methods: [{}, { method_id: 'brown', auto_start }] });
/** An oven that bakes for an hour, and alerts the user after `timer` seconds. */
function bakeWithAlert(timer: number) {
  const alert = { notification_id: 'call', timer };
  // The alert's timer is compared with this cooking time. In a recipe, an alert after half an hour
  // makes the end an estimate, as the user has to act before the cook goes on. An alert after the
  // full hour comes with the end and changes nothing.
  const cooking_methods = [{ cooking_time: HOUR, cooking_state_notifications: [alert] }];
  const { cookingSessions, ...cook } = bake('COOKING', HOUR, HOUR, { cooking_methods });
  return {
    ...cook,
    cookingSessions: cookingSessions.map((each) => ({ ...each, state_notification: alert })),
  };
}
/**
 * Unlike the oven's remaining seconds, `until` is a point in time in milliseconds: 2 * 3600 * 1000
 * = 7,200,000 after the report.
 */
const simmer = (operatingState: number) => ({
  deviceId: 'pot',
  lastWord: { operatingState, until: reportedAt + 2 * HOUR * 1000 },
});
/** The same cook, as part of a recipe that this phone follows. */
const followRecipe = (cook: CookProcess) => ({
  ...cook,
  type: COOKING_CATEGORY.GUIDED_COOKING,
  recipeId: 'stew',
});
/**
 * The rest follows the removal alert and takes an hour. A roast with an hour left until removal
 * therefore ends after 1 + 1 = 2 hours, which is an estimate.
 */
const rules = [
  { notification_id: 'off', notification_category: 0 },
  { notification_id: 'rest', notification_category: 1, timer: HOUR },
];
const roast = (remaining: number) => ({
  deviceId: 'hub',
  cooking_state_notifications: rules,
  state_notification: { notification_id: 'off', is_running: 1, remaining_time: remaining },
  remaining_cooking_time: remaining,
});

/**
 * Nothing is left to cook, so only the running rest counts. The end is an hour away and no longer
 * an estimate.
 */
const resting = {
  ...roast(0),
  state_notification: { notification_id: 'rest', is_running: 1, remaining_time: HOUR },
};

/** The hub has sent a false alert while the probe was over the grill, and counts the rest. */
const rawSteak = {
  ...resting,
  cooking_state_notifications: rules.map((rule) =>
    rule.notification_id === 'off' ? { ...rule, condition: { internal_temp: { gte: 130 } } } : rule,
  ),
  peak: 45,
};

// The recipe cases largely repeat the plain ones to show that following a recipe changes
// `isEstimate`, not the time. The raw steak counts its rest just like the resting roast, but its
// `peak` doesn't meet the condition of its alert, so it has no expected end.
test.each<
  [string, CookProcess, end: { hours: number; isEstimate: boolean } | undefined, relevantHours: number]
>([
  ['an oven that cooks for a set time', bake('COOKING', HOUR, HOUR), { hours: 1, isEstimate: false }, 7],
  ['an oven that is preheating', bake('PREHEAT', HOUR, 2 * HOUR), { hours: 3, isEstimate: false }, 9],
  ['an oven with a delayed start', bake('DELAY_START', HOUR, 2 * HOUR), { hours: 3, isEstimate: false }, 9],
  ['a paused oven', bake('PAUSE', HOUR, 2 * HOUR), { hours: 2, isEstimate: false }, 8],
  [
    'an oven that cooks with a probe',
    bake('COOKING', HOUR, HOUR, { probe: { probe_address: 'p1' } }),
    { hours: 1, isEstimate: true },
    7,
  ],
  [
    'an oven that will ask the user to turn the food',
    bakeWithAlert(HOUR / 2),
    { hours: 1, isEstimate: false },
    7,
  ],
  ['an oven that doesn’t know its remaining time', bake('COOKING', UNKNOWN, UNKNOWN), undefined, 24],
  [
    'a recipe’s oven that cooks for a set time',
    followRecipe(bake('COOKING', HOUR, HOUR)),
    { hours: 1, isEstimate: false },
    7,
  ],
  [
    'a recipe’s oven that is preheating',
    followRecipe(bake('PREHEAT', HOUR, 2 * HOUR)),
    { hours: 3, isEstimate: true },
    9,
  ],
  [
    'a recipe’s oven with a delayed start',
    followRecipe(bake('DELAY_START', HOUR, HOUR)),
    { hours: 2, isEstimate: true },
    8,
  ],
  [
    'a recipe’s oven that is paused',
    followRecipe(bake('PAUSE', HOUR, 2 * HOUR)),
    { hours: 2, isEstimate: true },
    8,
  ],
  [
    'a recipe’s oven that starts browning automatically',
    followRecipe(proofFirst(true)),
    { hours: 2, isEstimate: false },
    8,
  ],
  [
    'a recipe’s oven that starts browning when the user confirms',
    followRecipe(proofFirst(false)),
    { hours: 2, isEstimate: true },
    8,
  ],
  [
    'a recipe’s oven that will ask the user to turn the food',
    followRecipe(bakeWithAlert(HOUR / 2)),
    { hours: 1, isEstimate: true },
    7,
  ],
  [
    'a recipe’s oven that will alert the user when the food is done',
    followRecipe(bakeWithAlert(HOUR)),
    { hours: 1, isEstimate: false },
    7,
  ],
  ['a cooker that is cooking', simmer(OPERATING_STATE.COOKING), { hours: 2, isEstimate: false }, 8],
  ['a cooker with a delayed start', simmer(OPERATING_STATE.DELAY_START), { hours: 2, isEstimate: false }, 8],
  [
    'a cooker that is building up pressure',
    simmer(OPERATING_STATE.BUILD_PRESSURE),
    { hours: 2, isEstimate: false },
    8,
  ],
  ['a stopped cooker', simmer(OPERATING_STATE.STOP), { hours: 2, isEstimate: true }, 8],
  [
    'a recipe’s cooker that is preheating',
    followRecipe(simmer(OPERATING_STATE.PREHEATING)),
    { hours: 2, isEstimate: true },
    8,
  ],
  [
    'a recipe’s cooker that is cooking',
    followRecipe(simmer(OPERATING_STATE.COOKING)),
    { hours: 2, isEstimate: false },
    8,
  ],
  ['a roast that will have to rest', roast(HOUR), { hours: 2, isEstimate: true }, 8],
  ['a resting roast', resting, { hours: 1, isEstimate: false }, 7],
  ['a raw steak with a false alert', rawSteak, undefined, 24],
  ['a brisket in its stall', roast(UNKNOWN), undefined, 24],
])(
  'the expected end, and how long the outcome matters after it, are right for %s',
  (_, cook, end, relevantHours) => {
    // The remaining times count from `timestamp`, so it has to be the same moment that the
    // expected times start from.
    const process = { ...cook, timestamp: reportedAt };
    const state = startTestStore<typeof slices>({ state: { Device: { uniqueDevices } } }).getState();
    // If `end` is undefined, `&&` passes that on, and the function must return undefined as well.
    expect(getExpectedCookEnd(state, process)).toEqual(
      end && { at: reportedAt + end.hours * HOUR * 1000, isEstimate: end.isEstimate },
    );
    // The outcome matters for 6 hours after the expected end, so an end after 3 hours gives 9.
    // Without an expected end, it matters for 24 hours from the time passed as the last argument.
    expect(getOutcomeExpiry(state, process, reportedAt)).toBe(reportedAt + relevantHours * HOUR * 1000);
  },
);
