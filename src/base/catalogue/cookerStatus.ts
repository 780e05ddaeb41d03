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

/** Whether a cooker has a cook that somebody has begun at it, by its operating state. */
export const isCookerAtWork = (operatingState: number | undefined): boolean =>
  RUNNING_STATES.includes(operatingState);

/** The request to release the pressure is a step of the cook, not an error. */
export function deviceHasError({ operatingError, operatingWarning }: Trouble): boolean {
  return (
    operatingError !== 0 || (!!operatingWarning && operatingWarning !== OPERATING_WARNING.PRES_GO_RELEASE)
  );
}

/** A cook with a warning goes on; one with an error, or without a word about errors, does not. */
export function deviceIsRunning({
  operatingState,
  ...trouble
}: Trouble & { operatingState: number | undefined }): boolean {
  if (trouble.operatingError !== 0) return false;
  return deviceHasError(trouble) || isCookerAtWork(operatingState);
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

/** The id of what a cooker cooks, or waits to begin, by its report; the empty text when it has none, or doesn't name it. */
export const getReportedCook = ({ operating_state, session_id }: CookReport = {}): string =>
  IDLE_STATES.includes(operating_state) ? '' : String(session_id || '');

const PRESSURE_METHODS: readonly number[] = [COOKING_METHOD.PRESSURE, COOKING_METHOD.STERILIZE];

interface Cooker {
  state?: { operating_state?: number; cooking_method?: number | string };
  status?: { operating_warning?: number; lid_status?: number | string };
}

/**
 * What people are to do at a cooker. It asks for its lid itself only when a delayed cook begins, and nobody is there by then: so they
 * hear of that as soon as they have started it.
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
  /** When the cooker made it, in seconds, by its own clock. */
  time_stamp?: number;
  /** When the phone heard it, in ms. */
  heardAt?: number;
}

/**
 * When a cooker's report was new, in ms, by the phone's clock: the cooker's may be minutes off. Nothing for a report that
 * doesn't say.
 */
export const getReportTime = ({ heardAt, time_stamp }: Report): number | undefined =>
  heardAt ?? (time_stamp ? time_stamp * 1000 : undefined);

/** Seconds and percent, as the cooker reported them. */
export interface ReportedProgress extends Report {
  operating_state?: number;
  state_remaining_time?: number;
  state_elapsed_time?: number;
  state_progress_percent?: number;
  pres_release?: number;
}

/** The cooker opens its valve for so many seconds before it reports progress. */
const VALVE_SECONDS = 10;

/**
 * What the cooker's clock counts at the time `now`, in ms: up while it keeps warm, down in its other states. A cooker
 * that has pressure to release counts only until its valve is open, and a stopped one stands still.
 */
export function getLiveSeconds(state: ReportedProgress, now: number): number | undefined {
  const { operating_state, state_remaining_time: remaining = 0, state_elapsed_time: elapsed = 0 } = state;
  const { state_progress_percent: percent = 0, pres_release = 0 } = state;
  // A report that doesn't say when it was made counts as new.
  const sinceReport = Math.floor((now - (getReportTime(state) ?? now)) / 1000);
  if (operating_state === OPERATING_STATE.KEEP_WARM) return elapsed + sinceReport;
  if (operating_state === OPERATING_STATE.STOP) return remaining;
  if (operating_state !== OPERATING_STATE.RELEASE_PRESSURE) return remaining - sinceReport;
  const isOpening = pres_release !== PRESSURE_RELEASE.NATURAL && percent === 0 && elapsed <= VALVE_SECONDS;
  return isOpening ? VALVE_SECONDS - sinceReport : undefined;
}

/** A report's whole seconds may add up to a little less. */
const ROUNDING_SEC = 5;

/**
 * Seconds that are left of the cooking time, also while the pot stands; nothing while it does something else. One that was
 * stopped doesn't say in what: it counts the cooking time where that has room in what has passed and what is left.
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
  return isCooking ? Math.max(0, getLiveSeconds(cook, now) ?? 0) : undefined;
}
