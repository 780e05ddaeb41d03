import { delay, put, race, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { clockChanged } from '@/state/access/clock';
import { matchReports } from '@/state/access/matchReports';
import { takePayload } from '@/state/access/outcome';
import type { OvenSession } from '@/state/device/cookReports';
import { notificationCategoriesSelector } from '@/state/device/selectors';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { cookingTimerStepActionSelector, recipeStepsSelector } from '@/state/guidedCooking/selectors';
import { StepCookState, stepStateByOutcome } from '@/state/guidedCooking/stepCookState';
import { processActionCreators } from '@/state/process/actions';
import {
  cookingMethodsSelector,
  cookingStateNotificationsSelector,
  uniqueProcessSelector,
} from '@/state/process/selectors';
import type { OvenProcess } from '@/state/process/types';
import { countRemainingAlerts } from '../oven/ovenCookSettings';

/** Times of the phone and the oven that differ by less than this count as equal. In seconds. */
export const SYNC_TOLERANCE_SEC = 10;
const SYNC_TOLERANCE_MS = SYNC_TOLERANCE_SEC * 1000;

/**
 * The step whose time the oven counts, compared with a timer's step: the same, a later or another one. `other` means an
 * earlier step, or that the oven's alerts don't match the recipe.
 */
type TimedStep = 'same' | 'later' | 'other';

/** The alert that the oven counts down to, and when it is due (in ms). */
interface NextAlert {
  id: string | undefined;
  dueAt: number;
}

interface Report {
  timer: GuidedTimer;
  /** State of the oven's cook. */
  state: string | undefined;
  /** The oven's countdown to its next alert. */
  countdown: OvenSession['state_notification'];
  /** Undefined if the oven doesn't say which step's time it counts. */
  timedStep: TimedStep | undefined;
  now: number;
  /** Whether the oven hasn't reported for a while. */
  wasOffline: boolean;
  /** The next alert according to the oven's previous report. */
  expectedAlert?: NextAlert;
}

/** States before the timer's time begins, for example after the user has restarted a lost cook. */
const statesBeforeTimer: readonly (string | undefined)[] = [
  ApplianceSessionState.ATTENDED_BLOCK,
  ApplianceSessionState.PREHEAT,
  ApplianceSessionState.PREHEAT_DONE,
];

/**
 * Returns the changes that keep a timer in sync with the oven. The oven pauses while the user turns the tray, and users
 * can add time at the oven or on another phone. Without these changes the recipe would end, and stop the oven, before
 * the food is done.
 */
export function getTimerCorrection(report: Report): Partial<GuidedTimer> | undefined {
  const { timer, state, countdown, timedStep, now, wasOffline, expectedAlert } = report;
  const { pause = false, endTimestamp = 0, duration = 0 } = timer;
  if (statesBeforeTimer.includes(state)) {
    const isReset = pause && timer.frozenRemainingTime === duration;
    return isReset ? undefined : { pause: true, frozenRemainingTime: duration };
  }
  // Pause the timer if the oven has aborted the cook, for example because nobody turned the tray.
  if (state === ApplianceSessionState.ERROR) return getPauseChange(timer, now);

  // Whether the timer matched the oven's previous report. If not, it may already include a change that the oven
  // confirmed after that report.
  const wasInSync = !pause && !!expectedAlert && isWithinTolerance(expectedAlert.dueAt, endTimestamp);
  const nextAlertId = countdown?.last_notification ? undefined : countdown?.notification_id;
  const isAlerted = timedStep === 'later' || (wasInSync && expectedAlert.id !== nextAlertId);
  // End the timer if the oven has already sent the alert for its end. The user may have shortened the time while the
  // app was closed.
  if (isAlerted && (pause || endTimestamp - now > SYNC_TOLERANCE_MS)) return getRunChange(now, 0);

  const ovenLeftMs = countdown?.is_running ? (countdown.remaining_time ?? 0) * 1000 : 0;
  const isOvenWaiting =
    state === ApplianceSessionState.PAUSE ||
    (state === ApplianceSessionState.COOKING && !!countdown && !countdown.is_running);
  // While the oven's door is open, pause the timer even at its very end: the user may still add time.
  if (isOvenWaiting) return getPauseChange(timer, now, timedStep === 'same' ? ovenLeftMs : 0);
  if (pause) return getRunChange(now, getResumedTime(timer, ovenLeftMs, timedStep));
  const isCorrected = (wasOffline || wasInSync) && isOutOfSync(endTimestamp - now, ovenLeftMs, timedStep);
  return isCorrected ? getRunChange(now, ovenLeftMs) : undefined;
}

/**
 * Returns the change that pauses a timer. `ovenLeftMs` is the oven's remaining time for the timer's step. If the oven
 * doesn't report that, the result is undefined shortly before the timer's end: an oven that waits then has already
 * finished this time, and not begun the next.
 */
function getPauseChange(
  { pause, endTimestamp = 0 }: GuidedTimer,
  now: number,
  ovenLeftMs = 0,
): Partial<GuidedTimer> | undefined {
  const timerLeftMs = endTimestamp - now;
  if (pause || (ovenLeftMs <= 0 && timerLeftMs < SYNC_TOLERANCE_MS)) return undefined;
  return { pause: true, frozenRemainingTime: ovenLeftMs > 0 ? ovenLeftMs : timerLeftMs };
}

/**
 * Returns the remaining time with which a paused timer resumes, in ms. That is the oven's time if it belongs to the
 * timer, since the oven may have resumed long before its report arrived.
 */
function getResumedTime(
  { frozenRemainingTime }: GuidedTimer,
  ovenLeftMs: number,
  timedStep: TimedStep | undefined,
): number {
  const timerLeftMs = frozenRemainingTime ?? 0;
  const isTimersTime = (timedStep === 'same' && ovenLeftMs > 0) || isWithinTolerance(ovenLeftMs, timerLeftMs);
  return isTimersTime ? ovenLeftMs : timerLeftMs;
}

/** Whether the oven's time belongs to a running timer, but differs from it. */
function isOutOfSync(timerLeftMs: number, ovenLeftMs: number, timedStep: TimedStep | undefined): boolean {
  // If the oven doesn't say which step's time it counts, a few seconds may be left over from the previous step. At the
  // timer's end, the oven may already be counting the next step's time.
  const isTimersTime =
    timedStep === 'same' || (timedStep === undefined && timerLeftMs > 0 && ovenLeftMs > SYNC_TOLERANCE_MS);
  return isTimersTime && ovenLeftMs > 0 && !isWithinTolerance(ovenLeftMs, timerLeftMs);
}

const isWithinTolerance = (one: number, other: number) => Math.abs(one - other) < SYNC_TOLERANCE_MS;

/** Returns the change that lets a timer run for this time, in ms. */
const getRunChange = (now: number, leftMs: number) => ({
  pause: false,
  frozenRemainingTime: 0,
  startTimestamp: now,
  endTimestamp: now + leftMs,
});

interface ForStep {
  guidedId: string;
  index: number;
}

/** Returns which step's time the oven counts, compared with this step. Undefined until it has reported its alerts. */
function* findTimedStep({ guidedId, index }: ForStep): SagaGenerator<TimedStep | undefined> {
  const processId = guidedId;
  const alerts = (yield* select(cookingMethodsSelector, { processId }))?.[0]?.cooking_state_notifications;
  if (!alerts) return undefined;
  const timer = (yield* select(cookingTimerStepActionSelector, { guidedId, index }))?.value.properties;
  const count = countRemainingAlerts({
    steps: (yield* select(recipeStepsSelector, { guidedId }))?.slice(index) ?? [],
    cookingFuncId: timer?.cooking_func_id,
    notificationCategories: yield* select(notificationCategoriesSelector),
  });
  const { notification_id, last_notification } =
    (yield* select(cookingStateNotificationsSelector, { processId })) ?? {};
  const find = (id: string | undefined) => alerts.findIndex((alert) => alert.notification_id === id);
  const next = last_notification ? find(last_notification) + 1 : find(notification_id);
  // Index of the alert at the end of this step's time.
  const own = alerts.length - count;
  if (count <= 0 || own < 0 || next < own) return 'other';
  return next === own ? 'same' : 'later';
}

/** Whether the oven counts this step's time, and not another one's. Undefined until it has reported its alerts. */
export function* isOvenTimingStep(step: ForStep): SagaGenerator<boolean | undefined> {
  const timedStep = yield* findTimedStep(step);
  return timedStep === undefined ? undefined : timedStep === 'same';
}

/** Updates a timer with the oven's last report. `guidedId` is also the id of the oven's cook. */
export function* syncTimerWithOven(
  guidedId: string,
  timer: GuidedTimer | undefined,
  { wasOffline = false, expectedAlert }: Partial<Pick<Report, 'wasOffline' | 'expectedAlert'>> = {},
): SagaGenerator<void> {
  const process = yield* select(uniqueProcessSelector, { processId: guidedId });
  if (!timer?.smart || !process?.applianceSession) return;
  const change = getTimerCorrection({
    timer,
    state: process.applianceSession.state,
    countdown: process.cookingSessions?.[0]?.state_notification,
    timedStep: yield* findTimedStep({ guidedId, index: (timer.stepNumber ?? 0) - 1 }),
    now: Date.now(),
    wasOffline,
    expectedAlert,
  });
  if (change) yield* put(globalTimerActions.updateTimer({ ...change, timerId: timer.timerId, guidedId }));
}

function* findNextAlert(guidedId: string, now: number): SagaGenerator<NextAlert | undefined> {
  const countdown = yield* select(cookingStateNotificationsSelector, { processId: guidedId });
  if (!countdown?.is_running || !countdown.remaining_time) return undefined;
  return { id: countdown.notification_id, dueAt: now + countdown.remaining_time * 1000 };
}

/**
 * Pauses the step's timer if the oven's cook has ended early, until the user restarts the oven. Time after the oven's
 * last report doesn't count as cooked.
 */
function* pauseTimerAfterCook({ payload }: ReturnType<typeof processActionCreators.reportCookEnded>) {
  const { process, outcome } = payload;
  const guidedId = String(payload.sessionId);
  const timer = yield* select(activeStepActionTimerSelector, { guidedId });
  if (
    !timer?.smart ||
    timer.pause ||
    timer.timerFinished ||
    stepStateByOutcome[outcome] === StepCookState.Done
  )
    return;
  // Pause the timer even at its very end. Otherwise the next step's timer would begin, and restart the oven before the
  // user knows that the cook has ended.
  const { timerId, endTimestamp = 0 } = timer;
  const frozenRemainingTime = Math.max(0, endTimestamp - (process.timestamp ?? Date.now()));
  yield* put(globalTimerActions.updateTimer({ pause: true, frozenRemainingTime, timerId, guidedId }));
}

/**
 * Whether the end of a timer still needs to be confirmed by the oven, which counts it too. Since its last report the
 * oven may have lost power, or got more time.
 */
export function isTimerEndUnconfirmed(
  { smart, endTimestamp = 0 }: GuidedTimer,
  process?: OvenProcess,
): boolean {
  const { applianceSession, timestamp = 0 } = process ?? {};
  return !!smart && !!applianceSession && timestamp <= endTimestamp - SYNC_TOLERANCE_MS;
}

/**
 * Whether the time of an oven's step is over, whether the phone or the oven counts it. `process` is the recipe's cook.
 */
export function isTimeOver(timer: GuidedTimer, process: OvenProcess | undefined, now: number): boolean {
  const { initial, timerFinished, pause, endTimestamp = 0 } = timer;
  const isPast = !initial && !timerFinished && !pause && endTimestamp <= now;
  return isPast && !isTimerEndUnconfirmed(timer, process);
}

/** Waits until the oven reports on the recipe's cook, or no longer has it. */
export function* awaitOvenReport(guidedId: string): SagaGenerator<void> {
  const isOfRecipe = ({ sessionId }: { sessionId: unknown }) => String(sessionId) === guidedId;
  yield* race([
    takePayload(
      processActionCreators.updateUniqueProcess,
      (payload) => isOfRecipe(payload) && !!payload.process.applianceSession,
    ),
    takePayload(processActionCreators.reportCookEnded, isOfRecipe),
  ]);
  // Wait until the timer has been updated with the report.
  yield* delay(0);
}

/** Keeps timers in sync with ovens that count the same time. */
export function* ovenTimeSyncSaga() {
  const lastReports = new Map<string, { at: number; nextAlert: NextAlert | undefined }>();
  const { match } = processActionCreators.updateUniqueProcess;
  const isOvenReport = matchReports(match, (_state, { process }) => !!process.cookingSessions);
  yield* takeEvery(processActionCreators.reportCookEnded, pauseTimerAfterCook);
  // Forget earlier reports after a change of the phone's clock, since their times can't be compared. The next report
  // counts as the first one after an absence.
  yield* takeEvery(clockChanged, () => lastReports.clear());
  yield* takeEvery(isOvenReport, function* ({ payload }) {
    const guidedId = String(payload.sessionId);
    const now = Date.now();
    const last = lastReports.get(guidedId);
    const wasOffline = now - (last?.at ?? 0) > SYNC_TOLERANCE_MS;
    lastReports.set(guidedId, { at: now, nextAlert: yield* findNextAlert(guidedId, now) });
    const timer = yield* select(activeStepActionTimerSelector, { guidedId });
    const expectedAlert = wasOffline ? undefined : last?.nextAlert;
    yield* syncTimerWithOven(guidedId, timer, { wasOffline, expectedAlert });
  });
}
