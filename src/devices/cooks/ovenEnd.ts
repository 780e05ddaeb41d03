import { OPERATING_ERROR } from '@/base/catalogue/cookerCodes';
import {
  ApplianceSessionState,
  DeviceError,
  DeviceState,
  SessionCookingState,
  SessionProbeStatus,
  StateReason,
} from '@/base/catalogue/ovenStates';
import { OFFLINE_AFTER_MS } from '@/base/catalogue/reportIntervals';
import type { OvenActivity, OvenSession } from '@/state/device/cookReports';
import type { DeviceRecord } from '@/state/device/types';
import type { OvenProcess } from '@/state/process/types';

const { PENDING, TERMINATED, COMPLETE, COOKING_DONE, REST, KEEP_WARM } = SessionCookingState;
const { DELAY_START, PREHEAT, PREHEAT_DONE, PAUSE, DONE } = ApplianceSessionState;

/** States in which the user still has to put the food in or press a button later. */
const waitingStates: readonly (string | undefined)[] = [DELAY_START, PREHEAT, PREHEAT_DONE, PAUSE];

const getAlerts = ({ settings }: OvenSession) =>
  settings?.cooking_methods?.at(-1)?.cooking_state_notifications ?? [];

/** Whether an oven's current or previous alert is its last one, and comes when the food is done. */
function isDoneAtLastAlert(cook: OvenSession): boolean {
  const { notification_id, last_notification } = cook.state_notification ?? {};
  const alerts = getAlerts(cook);
  const last = alerts.at(-1)?.notification_id;
  const { cooking_time: cookSec = 0 } = cook.settings?.cooking_methods?.at(-1) ?? {};
  const lastAlertSec = alerts.reduce((sum, { timer = 0 }) => sum + timer, 0);
  return !!last && [notification_id, last_notification].includes(last) && lastAlertSec >= cookSec;
}

/**
 * Whether an oven has ended a cook with an error only because nobody reacted to the alert for done food. The oven
 * reports the same error if nobody turned the food in time.
 */
function isAbandonedWhenDone(cook: OvenSession): boolean {
  const { state, state_reason, state_notification: alert, settings } = cook;
  const isUnconfirmed =
    state === TERMINATED && state_reason === StateReason.APPLIANCE_TERMINATE_ON_NOTIFICATION_NACK;
  // Return false for a cook with a probe, because its time doesn't show whether the food is done.
  if (!isUnconfirmed || !alert || alert.remaining_time || settings?.probe?.probe_address) return false;
  return isDoneAtLastAlert(cook);
}

/** Whether a cook's time is over, so that the oven only waits for the user to take the food out. */
export const hasNoTimeLeft = ({ state, remaining_cooking_time }: OvenSession = {}): boolean =>
  state !== PENDING && remaining_cooking_time === 0;

/** Returns the total time of all cooking functions of an oven's cook, in seconds. Preheating isn't included. */
export const getTotalCookingSec = ({ settings }: OvenSession = {}): number =>
  (settings?.cooking_methods ?? []).reduce((sum, { cooking_time = 0 }) => sum + cooking_time, 0);

/** Whether an oven hasn't started to count down the cooking time yet. */
export function hasFullTimeLeft(cook: OvenSession = {}): boolean {
  const whole = getTotalCookingSec(cook);
  return whole > 0 && (cook.remaining_cooking_time ?? 0) >= whole;
}

/** Whether the user has to start one of the cook's later cooking functions. */
function hasFunctionToStart({ method_id, settings }: OvenSession): boolean {
  const functions = settings?.cooking_methods ?? [];
  const current = Math.max(
    0,
    functions.findIndex((each) => each.method_id === method_id),
  );
  return functions.slice(current + 1).some(({ auto_start }) => !auto_start);
}

interface OvenReport {
  applianceSession?: OvenActivity;
  cookingSessions: OvenSession[];
}

/**
 * Whether the user still had to do something for the food, according to the oven's last report. If nobody does it, the
 * oven ends the cook.
 */
export function needsUserAction({ applianceSession, cookingSessions = [] }: Partial<OvenReport>): boolean {
  const [cook] = cookingSessions;
  if (!cook) return false;
  if (waitingStates.includes(applianceSession?.state) || hasFunctionToStart(cook)) return true;
  return !!cook.state_notification && getAlerts(cook).length > 0 && !isDoneAtLastAlert(cook);
}

/**
 * Returns an oven's report with the cook marked as done, if the oven has ended it with an error only because nobody
 * took the food out. The food has had its whole time.
 */
export function markAbandonedCookDone<Report extends OvenReport>(report: Report): Report {
  const { applianceSession, cookingSessions } = report;
  const [cook, ...others] = cookingSessions;
  if (!cook || !isAbandonedWhenDone(cook)) return report;
  return {
    ...report,
    cookingSessions: [{ ...cook, state: COMPLETE, operating_error: 0 }, ...others],
    ...(applianceSession && { applianceSession: { ...applianceSession, state: DONE } }),
  };
}

/** States in which the oven considers the food done. */
const doneStates: readonly (string | undefined)[] = [COOKING_DONE, REST, KEEP_WARM, COMPLETE];

const isStopped = ({ cookingSessions }: OvenProcess): boolean =>
  cookingSessions?.[0]?.operating_error === OPERATING_ERROR.PROBE_OUTSIDE_FOOD;

const isOver = ({ state }: OvenSession = {}): boolean => doneStates.includes(state);

/**
 * Whether an oven has ended a cook because of its probe's temperature while the phone received no reports. The probe
 * may have been moved since, so its current readings don't show whether the food was done.
 */
export function isMissedProbeEnd({ cookingSessions }: Partial<OvenReport>, known: OvenProcess): boolean {
  const [cook] = cookingSessions ?? [];
  const hasJustEnded = isOver(cook) && !isOver(known.cookingSessions?.[0]) && !isStopped(known);
  return hasJustEnded && !!cook?.settings?.probe && Date.now() - (known.timestamp ?? 0) >= OFFLINE_AFTER_MS;
}

/**
 * Returns an oven's report with the cook marked as failed, if the oven considers the food done although the probe was
 * beside the food. Such food isn't done, and nothing heats it any more. The mark stays until the oven cooks again, even
 * if the probe is in the food by then. `wasHot` says whether the food was measured as hot enough. By default, the state
 * of the probe decides.
 */
export function markMisplacedProbeFailure<Report extends Partial<OvenReport>>(
  report: Report,
  known: OvenProcess,
  wasHot = report.cookingSessions?.[0]?.probe_status !== SessionProbeStatus.IMPROPER_INSERTION,
): Report {
  const [cook, ...others] = report.cookingSessions ?? [];
  if (!cook?.settings?.probe?.probe_address || !isOver(cook)) return report;
  const hasJustEnded = !isOver(known.cookingSessions?.[0]);
  if (!isStopped(known) && (wasHot || !hasJustEnded)) return report;
  const stopped = { ...cook, state: TERMINATED, operating_error: OPERATING_ERROR.PROBE_OUTSIDE_FOOD };
  return {
    ...report,
    cookingSessions: [stopped, ...others],
    ...(report.applianceSession && {
      applianceSession: { ...report.applianceSession, state: ApplianceSessionState.ERROR },
    }),
  };
}

const breakdowns: Readonly<Record<number, number | undefined>> = {
  [DeviceError.TEMP_SENSOR_FAILURE]: OPERATING_ERROR.TEMP_SENSOR_FAIL,
  [DeviceError.OVERHEAT]: OPERATING_ERROR.OVERHEAT,
};

/**
 * Returns an oven's report with the known cook marked as failed if the oven has broken down. Such an oven may report
 * only its error and not the cook. The user sees the reason until the oven reports something else.
 */
export function markBreakdownFailure(oven: DeviceRecord, known: OvenSession | undefined): DeviceRecord {
  const { device_state: state, device_error = 0, appliance_session, cooking_sessions: named = [] } = oven;
  if (!known || !state || state === DeviceState.COOKING_SESSION_RUNNING) return oven;
  // If the oven doesn't report the cook, use the known one, but without its next alert: the countdown to it has
  // stopped.
  const [cook = { ...known, state_notification: undefined }] = named;
  const isAborted = named.length > 0 && cook.state === TERMINATED && !!cook.operating_error;
  const hasFailed = state === DeviceState.ERROR || isAborted;
  const wasDone = isOver(cook) || (known.state !== TERMINATED && hasNoTimeLeft(known));
  if (!hasFailed || wasDone || String(cook.session_id) !== String(known.session_id)) return oven;
  const error = cook.operating_error || (breakdowns[device_error] ?? OPERATING_ERROR.HEATER_FAIL);
  return {
    ...oven,
    device_state: DeviceState.COOKING_SESSION_RUNNING,
    appliance_session: { ...appliance_session, state: ApplianceSessionState.ERROR },
    cooking_sessions: [{ ...cook, state: TERMINATED, operating_error: error }],
  };
}
