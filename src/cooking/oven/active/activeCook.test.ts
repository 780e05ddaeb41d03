/*
 * Checks what getActiveCook derives from an oven's reports. Each row of the table names one key of
 * the result, its expected value and a flat report with just the fields that matter. The helper
 * `read` turns that report into the nested process and the other inputs, and the test compares
 * only the named key. A separate test covers an oven without a cook.
 */
import { expect, test } from 'vitest';
import { OPERATING_WARNING as Warning } from '@/base/catalogue/cookerCodes';
import {
  ApplianceSessionState as Appliance,
  SessionProbeStatus as ProbeStatus,
  StateReason as Reason,
  SessionCookingState as State,
} from '@/base/catalogue/ovenStates';
import type { OvenSession } from '@/state/device/cookReports';
import { type ActiveCook, getActiveCook } from './activeCook';

/**
 * The two methods differ in method_id, by which the current method is found, and in
 * cooking_method, which decides isToast.
 */
const bake = { method_id: 'bake', cooking_method: 'METHOD_BAKE' };
const toast = { method_id: 'toast', cooking_method: 'METHOD_TOAST' };
/**
 * Only the address matters to the code under test: it marks the cook as one with a probe.
 */
const probe = { probe_address: 'p1', target_temp: 145 };

/**
 * Fields of a cook's session, plus inputs that belong elsewhere. They share one flat object so
 * that a row can describe a whole case.
 */
interface Report extends OvenSession {
  /** State of the oven itself, and the remaining seconds of that state. */
  appliance?: string;
  ovenSec?: number;
  /**
   * The reverse of isConnected, so a row that doesn't mention it has a connected oven.
   */
  isOffline?: boolean;
  hasShownConfetti?: boolean;
  hasStep?: boolean;
}

/**
 * The session's fields are spread after the default settings and replace them as a whole, without
 * merging. A row with empty settings thus has no method at all, and rows with a probe must name
 * their methods again.
 */
const read = ({ appliance, ovenSec, isOffline, hasShownConfetti, hasStep, ...session }: Report) =>
  getActiveCook({
    process: {
      applianceSession: { state: appliance, state_remaining_time: ovenSec },
      cookingSessions: [{ settings: { cooking_methods: [bake] }, ...session }],
    },
    isConnected: !isOffline,
    hasShownConfetti,
    hasStep: !!hasStep,
  });

/**
 * Both fields are needed for a paused cook: the rows with the same state but warning 0 expect
 * isPaused and isDisabled to be false.
 */
const doorOpen = { state: State.PAUSE, operating_warning: Warning.DOOR_OPEN };
const keepWarm = { state: State.KEEP_WARM };
/**
 * Without an argument the status is undefined, which is not among the probe failures, so the probe
 * counts as active.
 */
const withProbe = (probe_status?: number) => ({ settings: { cooking_methods: [bake], probe }, probe_status });
const two = { settings: { cooking_methods: [bake, toast] } };
/**
 * A running alert with an id and a plausible time, which gives 300. The rows below change one
 * field each: a last notification gives 0, while a stopped alert or a time of 360,000 s gives
 * undefined.
 */
const alert = { notification_id: 'flip', is_running: 1, remaining_time: 300 };

// In the rows about remaining time, the oven reports 90 and the cook 30, so the result shows which
// one was used. An overheated probe still selects the cook's time, because only its address counts
// there. The values 356,400 and 356,399 lie on both sides of the limit of 99 hours (99 × 3600 s):
// the first gives 0, the second is kept.
test.each<[keyof ActiveCook, unknown, Report]>([
  ['isDisabled', false, {}],
  ['isDisabled', true, { isOffline: true }],
  ['isDisabled', true, { operating_error: 8 }],
  ['isDisabled', true, doorOpen],
  ['isDisabled', false, { state: State.PAUSE, operating_warning: 0 }],

  ['isDimmed', true, { isOffline: true }],
  ['isDimmed', true, { state: State.COOKING_DONE, state_reason: Reason.WAITING_FOOD_REMOVAL }],
  ['isDimmed', true, { appliance: Appliance.PREHEAT_DONE }],
  ['isDimmed', false, { appliance: Appliance.PREHEAT_DONE, operating_warning: Warning.IDLE_WARNING }],

  ['isPaused', true, doorOpen],
  ['isPaused', false, { state: State.PAUSE, operating_warning: 0 }],
  ['isPaused', false, { state: State.COOKING, operating_warning: Warning.PROBE_WARNING }],
  ['isPaused', true, { state_reason: Reason.EXTEND_WAITING_FOOD_INSERTION, operating_warning: 1 }],

  ['isProbeActive', true, withProbe()],
  ['isProbeActive', true, withProbe(ProbeStatus.IMPROPER_INSERTION)],
  ['isProbeActive', false, withProbe(ProbeStatus.OVERHEAT)],
  ['isProbeActive', false, { probe_status: ProbeStatus.OK }],

  ['isRemoveFood', true, { state: State.COOKING_DONE, state_reason: Reason.WAITING_FOOD_REMOVAL }],
  ['isRemoveFood', false, { state: State.COOKING_DONE }],

  ['hasError', true, { state: State.TERMINATED }],
  ['hasError', false, { operating_error: 0 }],

  ['isCompleted', true, { state: State.COMPLETE }],
  ['isCompleted', true, keepWarm],
  ['isCompleted', false, { ...keepWarm, hasShownConfetti: true }],
  ['isKeepWarm', true, { ...keepWarm, hasShownConfetti: true }],

  ['isToast', false, { ...two, method_id: 'bake' }],
  ['isToast', true, { ...two, method_id: 'toast' }],
  ['currentCookSetting', toast, { ...two, method_id: 'toast' }],
  ['currentCookSetting', bake, { ...two, method_id: 'unknown' }],
  ['currentCookSetting', undefined, { settings: {} }],

  ['stateRemainingTime', 90, { appliance: Appliance.COOKING, ovenSec: 90, state_remaining_time: 30 }],
  ['stateRemainingTime', 30, { appliance: Appliance.DONE, ovenSec: 90, state_remaining_time: 30 }],
  ['stateRemainingTime', 30, { ovenSec: 90, ...withProbe(ProbeStatus.OVERHEAT), state_remaining_time: 30 }],
  ['stateRemainingTime', 0, { ovenSec: 356_400 }],
  ['stateRemainingTime', 356_399, { ovenSec: 356_399 }],

  ['stateNotificationRemainingTime', 300, { state_notification: alert }],
  ['stateNotificationRemainingTime', 0, { state_notification: { ...alert, last_notification: 'turn' } }],
  ['stateNotificationRemainingTime', undefined, { state_notification: { ...alert, is_running: 0 } }],
  [
    'stateNotificationRemainingTime',
    undefined,
    { state_notification: { ...alert, remaining_time: 360_000 } },
  ],

  ['isCookSettingsVisible', true, { state: State.COOKING }],
  ['isCookSettingsVisible', false, { ...keepWarm, hasShownConfetti: true }],
  ['isCookSettingsVisible', false, { state: State.COMPLETE }],
  ['isCookSettingsVisible', false, { state: State.REST }],
  ['isCookSettingsVisible', false, { operating_error: 8 }],
  ['isCookSettingsVisible', false, { settings: { cooking_methods: [toast] } }],
  ['isCookSettingsVisible', false, { settings: { cooking_methods: [{ ...bake, adjust_in_seconds: 1 }] } }],
  ['isCookSettingsVisible', false, { settings: {} }],

  ['isActiveStep', true, { hasStep: true }],
  ['isActiveStep', false, { hasStep: true, ...doorOpen }],
  ['isActiveStep', false, { hasStep: true, operating_error: 8 }],

  ['isWaitingSecondCook', true, { ...two, state: State.PAUSE, state_reason: Reason.WAITING_APPLIANCE_START }],
  ['isWaitingSecondCook', false, { state: State.PAUSE, state_reason: Reason.WAITING_APPLIANCE_START }],

  ['isAdjustInSeconds', true, { settings: { cooking_methods: [{ ...bake, adjust_in_seconds: 1 }] } }],

  ['isPreheating', true, { appliance: Appliance.PREHEAT }],
  ['isPreheating', true, { appliance: Appliance.PREHEAT_DONE }],
  ['isPreheating', false, { appliance: Appliance.COOKING }],

  ['isLocalAckWarning', true, { operating_warning: Warning.IDLE_WARNING, local_ack_timer: 60 }],
  ['isLocalAckWarning', false, { operating_warning: Warning.IDLE_WARNING, local_ack_timer: 0 }],

  ['isCookingTimerPaused', true, { state_reason: Reason.COOKING_TIMER_PAUSE_ON_DOOR_OPEN }],
  ['isCookingTimerPaused', true, { state_reason: Reason.WAITING_NOTIF_ACK }],
  ['isCookingTimerPaused', false, { state_reason: Reason.COOKING_TIMER_PAUSE_ON_DOOR_OPEN, temp_based: 1 }],
  ['isCookingTimerPaused', false, { state_reason: Reason.WAITING_FOOD_INSERTION }],
])('%s is %j for a cook with %j', (flag, expected, report) => {
  // The comparison tells 0, false and undefined apart. The alert rows rely on this, since 0 means
  // that the alert has sounded and undefined that none is pending.
  expect(read(report)[flag]).toEqual(expected);
});

test('without a cook, the card of a disconnected oven is disabled and dimmed', () => {
  const input = { process: undefined, hasShownConfetti: undefined, hasStep: false };
  // With an undefined process, readActiveCook falls back to an empty one, so this also checks that
  // no field is read from a missing report.
  const cook = getActiveCook({ ...input, isConnected: false });
  const { isDisabled, isDimmed, ...rest } = cook;
  expect([isDisabled, isDimmed]).toEqual([true, true]);
  // All other values must be falsy, be it false, 0 or undefined. A new flag that is true without a
  // cook makes this fail, even if no row of the table mentions it.
  expect(Object.values(rest).filter(Boolean)).toEqual([]);
});
