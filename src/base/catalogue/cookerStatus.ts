import {
  COOKING_METHOD,
  LID_STATUS,
  OPERATING_STATE,
  OPERATING_WARNING,
  PRESSURE_RELEASE,
  TWO_LEVEL,
} from './cookerCodes';

interface Trouble {
  operatingError: number | undefined;
  operatingWarning: number | undefined;
}

const RUNNING_STATES: readonly (number | undefined)[] = [
  OPERATING_STATE.DELAY_START,
  OPERATING_STATE.BUILD_PRESSURE,
  OPERATING_STATE.PREHEATING,
  OPERATING_STATE.PREHEAT_DONE,
  OPERATING_STATE.COOKING,
  OPERATING_STATE.RELEASE_PRESSURE,
  OPERATING_STATE.KEEP_WARM,
  OPERATING_STATE.STOP,
];

/** Whether a cook has been started on the cooker, by its operating state. Includes delayed and stopped cooks. */
export const isCookerInUse = (operatingState: number | undefined): boolean =>
  RUNNING_STATES.includes(operatingState);

/**
 * Whether the cooker reports a problem. The warning to release the pressure doesn't count, because it is a normal step
 * of a cook.
 */
export function deviceHasError({ operatingError, operatingWarning }: Trouble): boolean {
  return (
    operatingError !== 0 || (!!operatingWarning && operatingWarning !== OPERATING_WARNING.PRES_GO_RELEASE)
  );
}

/**
 * Whether the cook is running. A cook continues after a warning, but stops after an error. A missing error code counts
 * as an error.
 */
export function deviceIsRunning({
  operatingState,
  ...trouble
}: Trouble & { operatingState: number | undefined }): boolean {
  if (trouble.operatingError !== 0) return false;
  return deviceHasError(trouble) || isCookerInUse(operatingState);
}

export const deviceIsDoneCooking = (operatingState: number | undefined): boolean =>
  operatingState === OPERATING_STATE.DONE;

const STOPPED_STATES: readonly (number | undefined)[] = [
  OPERATING_STATE.DONE,
  OPERATING_STATE.STANDBY,
  OPERATING_STATE.PENDING_COOKING,
  OPERATING_STATE.SLEEP,
];
export const deviceIsStop = (operatingState: number | undefined): boolean =>
  STOPPED_STATES.includes(operatingState);

const { STANDBY, SLEEP, DONE } = OPERATING_STATE;
const IDLE_STATES: readonly (number | undefined)[] = [undefined, STANDBY, SLEEP, DONE];

interface CookReport {
  operating_state?: number;
  session_id?: string | number;
}

/** Returns the id of the cook that a cooker reports, even if it hasn't begun. Empty if there is no cook or no id. */
export const getReportedSessionId = ({ operating_state, session_id }: CookReport = {}): string =>
  IDLE_STATES.includes(operating_state) ? '' : String(session_id || '');

const PRESSURE_METHODS: readonly number[] = [COOKING_METHOD.PRESSURE, COOKING_METHOD.STERILIZE];

interface Cooker {
  state?: { operating_state?: number; cooking_method?: number | string };
  status?: { operating_warning?: number; lid_status?: number | string };
}

/**
 * Returns the warning to show for a cooker. During a delayed start, also warns if the lid isn't locked. The cooker
 * itself only checks the lid when cooking begins, and the user may have left by then.
 */
export function getCookerWarning({ state = {}, status = {} }: Cooker): number | undefined {
  const { operating_warning: warning, lid_status: lid } = status;
  const needsLid =
    state.operating_state === OPERATING_STATE.DELAY_START &&
    PRESSURE_METHODS.includes(Number(state.cooking_method)) &&
    lid !== undefined &&
    Number(lid) !== LID_STATUS.LOCKED;
  if (warning || !needsLid) return warning;
  return Number(lid) === LID_STATUS.OFF ? OPERATING_WARNING.LID_OFF : OPERATING_WARNING.LID_NOT_LOCKED;
}

export const getTwoSettingString = (level: number | undefined) => (level === TWO_LEVEL.HIGH ? 'High' : 'Low');

export function getPressureReleaseString(release: number | undefined) {
  if (release === PRESSURE_RELEASE.QUICK) return 'Quick';
  return release === PRESSURE_RELEASE.PULSE ? 'Pulse' : 'Natural';
}

interface Report {
  /** Time at which the cooker sent the report, in seconds by the cooker's clock. */
  time_stamp?: number;
  /** Time in ms at which the phone received the report. */
  heardAt?: number;
}

/**
 * Returns the time of a cooker's report in ms. Uses the phone's clock if possible, because the cooker's clock may be
 * minutes off. Undefined if the report has no time.
 */
export const getReportTime = ({ heardAt, time_stamp }: Report): number | undefined =>
  heardAt ?? (time_stamp ? time_stamp * 1000 : undefined);

/** Progress as reported by a cooker, in seconds and percent. */
export interface ReportedProgress extends Report {
  operating_state?: number;
  state_remaining_time?: number;
  state_elapsed_time?: number;
  state_progress_percent?: number;
  pres_release?: number;
}

/** Time in seconds that a cooker takes to open its valve. It doesn't report any progress until then. */
const VALVE_SECONDS = 10;

/**
 * Returns the seconds on the cooker's timer at the time `now`, which is in ms.
 * - The timer counts up while the cooker keeps food warm, and down in other states.
 * - It doesn't change while the cooker is stopped.
 * - While the cooker releases pressure, the timer only shows the time until the valve is open. After that, the result
 *   is undefined.
 */
export function getTimerSeconds(state: ReportedProgress, now: number): number | undefined {
  const { operating_state, state_remaining_time: remaining = 0, state_elapsed_time: elapsed = 0 } = state;
  const { state_progress_percent: percent = 0, pres_release = 0 } = state;
  // Treat a report without a time as new.
  const sinceReport = Math.floor((now - (getReportTime(state) ?? now)) / 1000);
  if (operating_state === OPERATING_STATE.KEEP_WARM) return elapsed + sinceReport;
  if (operating_state === OPERATING_STATE.STOP) return remaining;
  if (operating_state !== OPERATING_STATE.RELEASE_PRESSURE) return remaining - sinceReport;
  const isOpening = pres_release !== PRESSURE_RELEASE.NATURAL && percent === 0 && elapsed <= VALVE_SECONDS;
  return isOpening ? VALVE_SECONDS - sinceReport : undefined;
}

/** Tolerance for times that the cooker rounds to whole seconds. */
const ROUNDING_SEC = 5;

/**
 * Returns the seconds left of the cooking time, also while the cooker is stopped. Undefined in other states, such as
 * heating up. A stopped cooker doesn't report what it was doing before. It counts as cooking if the set cooking time
 * lies between the remaining time and the sum of remaining and elapsed time.
 */
export function getCookingSecondsLeft(
  cook: ReportedProgress & { cooking_time?: unknown },
  now: number,
): number | undefined {
  const { operating_state, state_remaining_time: remaining = 0, state_elapsed_time: elapsed = 0 } = cook;
  const whole = Number(cook.cooking_time ?? 0);
  const hasRoom = remaining <= whole && whole <= elapsed + remaining + ROUNDING_SEC;
  const isCooking =
    operating_state === OPERATING_STATE.COOKING || (operating_state === OPERATING_STATE.STOP && hasRoom);
  return isCooking ? Math.max(0, getTimerSeconds(cook, now) ?? 0) : undefined;
}
