import { OPERATING_ERROR } from '@/base/catalogue/cookerCodes';
import {
  ApplianceSessionState,
  DeviceError,
  DeviceState,
  SessionCookingState,
  SessionProbeStatus,
  StateReason,
} from '@/base/catalogue/ovenStates';
import { AWAY_MS } from '@/base/catalogue/reportPace';
import type { ApplianceSession, CookingSession } from '@/state/device/cookReports';
import type { DeviceRecord } from '@/state/device/types';
import type { CookProcess } from '@/state/process/types';

const { PENDING, TERMINATED, COMPLETE, COOKING_DONE, REST, KEEP_WARM } = SessionCookingState;
const { DELAY_START, PREHEAT, PREHEAT_DONE, PAUSE, DONE } = ApplianceSessionState;

/** The oven goes on from there when somebody has put the food in, or has pressed its key. */
const standings: readonly (string | undefined)[] = [DELAY_START, PREHEAT, PREHEAT_DONE, PAUSE];

const getAlerts = ({ settings }: CookingSession) =>
  settings?.cooking_methods?.at(-1)?.cooking_state_notifications ?? [];

/** Whether an oven counts down to its last alert, or has called, and the food is done by then. */
function callsToDoneFood(cook: CookingSession): boolean {
  const { notification_id, last_notification } = cook.state_notification ?? {};
  const alerts = getAlerts(cook);
  const last = alerts.at(-1)?.notification_id;
  const { cooking_time: cookSec = 0 } = cook.settings?.cooking_methods?.at(-1) ?? {};
  const calledSec = alerts.reduce((sum, { timer = 0 }) => sum + timer, 0);
  return !!last && [notification_id, last_notification].includes(last) && calledSec >= cookSec;
}

/**
 * Whether an oven that has ended a cook with an error had called somebody to food that was done. An oven that nobody heard when the food
 * was to be turned gives the same reason.
 */
function hasCalledToDoneFood(cook: CookingSession): boolean {
  const { state, state_reason, state_notification: call, settings } = cook;
  const isUnheard =
    state === TERMINATED && state_reason === StateReason.APPLIANCE_TERMINATE_ON_NOTIFICATION_NACK;
  // The time of food with a probe in it says nothing.
  if (!isUnheard || !call || call.remaining_time || settings?.probe?.probe_address) return false;
  return callsToDoneFood(cook);
}

/** Whether an oven only waits until somebody takes the food out. */
export const hasNoTimeLeft = ({ state, remaining_cooking_time }: CookingSession = {}): boolean =>
  state !== PENDING && remaining_cooking_time === 0;

/** How long the functions of an oven's cook take, without its heating up. */
export const getWholeSec = ({ settings }: CookingSession = {}): number =>
  (settings?.cooking_methods ?? []).reduce((sum, { cooking_time = 0 }) => sum + cooking_time, 0);

/** Whether an oven hasn't begun to count down the time of its cook. */
export function hasWholeTimeLeft(cook: CookingSession = {}): boolean {
  const whole = getWholeSec(cook);
  return whole > 0 && (cook.remaining_cooking_time ?? 0) >= whole;
}

/** Whether a function of the cook is still to come that doesn't begin by itself. */
function hasFunctionToStart({ method_id, settings }: CookingSession): boolean {
  const functions = settings?.cooking_methods ?? [];
  const current = Math.max(
    0,
    functions.findIndex((each) => each.method_id === method_id),
  );
  return functions.slice(current + 1).some(({ auto_start }) => !auto_start);
}

interface OvenReport {
  applianceSession?: ApplianceSession;
  cookingSessions: CookingSession[];
}

/** Whether somebody still had to come to the food, by what an oven last told: it gives up when nobody does. */
export function needsSomebody({ applianceSession, cookingSessions = [] }: Partial<OvenReport>): boolean {
  const [cook] = cookingSessions;
  if (!cook) return false;
  if (standings.includes(applianceSession?.state) || hasFunctionToStart(cook)) return true;
  return !!cook.state_notification && getAlerts(cook).length > 0 && !callsToDoneFood(cook);
}

/**
 * What an oven reports, as people have to understand it. One that has called somebody to done food, and nobody came, gives up and reports an
 * error, but nothing is lost: the food has had its whole time.
 */
export function readOvenReport<Report extends OvenReport>(report: Report): Report {
  const { applianceSession, cookingSessions } = report;
  const [cook, ...others] = cookingSessions;
  if (!cook || !hasCalledToDoneFood(cook)) return report;
  return {
    ...report,
    cookingSessions: [{ ...cook, state: COMPLETE, operating_error: 0 }, ...others],
    ...(applianceSession && { applianceSession: { ...applianceSession, state: DONE } }),
  };
}

/** The food is done, for all that an oven knows. */
const doneStates: readonly (string | undefined)[] = [COOKING_DONE, REST, KEEP_WARM, COMPLETE];

const isStopped = ({ cookingSessions }: CookProcess): boolean =>
  cookingSessions?.[0]?.operating_error === OPERATING_ERROR.PROBE_OUTSIDE_FOOD;

const isOver = ({ state }: CookingSession = {}): boolean => doneStates.includes(state);

/** Whether an oven has ended a cook by its probe while the phone was away. By now that may be anywhere. */
export function isUnheardEnd({ cookingSessions }: Partial<OvenReport>, known: CookProcess): boolean {
  const [cook] = cookingSessions ?? [];
  const isNews = isOver(cook) && !isOver(known.cookingSessions?.[0]) && !isStopped(known);
  return isNews && !!cook?.settings?.probe && Date.now() - (known.timestamp ?? 0) >= AWAY_MS;
}

/**
 * What an oven reports of a cook that it has ended by a probe beside the food: nothing heats that any more, and it isn't done. It stays so,
 * also when the probe is in the food by now, until the oven cooks on. Whether the food was hot says who has measured it, or else the probe.
 */
export function readProbeEnd<Report extends Partial<OvenReport>>(
  report: Report,
  known: CookProcess,
  wasHot = report.cookingSessions?.[0]?.probe_status !== SessionProbeStatus.IMPROPER_INSERTION,
): Report {
  const [cook, ...others] = report.cookingSessions ?? [];
  if (!cook?.settings?.probe?.probe_address || !isOver(cook)) return report;
  const isNews = !isOver(known.cookingSessions?.[0]);
  if (!isStopped(known) && (wasHot || !isNews)) return report;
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
 * An oven that fails may say so instead of that it has a cook, and name that no more. For people it has broken off the cook as others do, and
 * they read why until it says something else.
 */
export function readBreakdown(oven: DeviceRecord, known: CookingSession | undefined): DeviceRecord {
  const { device_state: state, device_error = 0, appliance_session, cooking_sessions: named = [] } = oven;
  if (!known || !state || state === DeviceState.COOKING_SESSION_RUNNING) return oven;
  // It counts down to nothing any more.
  const [cook = { ...known, state_notification: undefined }] = named;
  const isBrokenOff = named.length > 0 && cook.state === TERMINATED && !!cook.operating_error;
  const hasFailed = state === DeviceState.ERROR || isBrokenOff;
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
