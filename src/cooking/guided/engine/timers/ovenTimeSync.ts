import { delay, put, race, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { clockChanged } from '@/state/access/clock';
import { matchReports } from '@/state/access/matchReports';
import { takePayload } from '@/state/access/outcome';
import type { CookingSession } from '@/state/device/cookReports';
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
import type { CookProcess } from '@/state/process/types';
import { countAlertsFrom } from '../oven/ovenCookSettings';

/** Times of the phone and the oven that differ by less than this count as equal. In seconds. */
export const SYNC_TOLERANCE_SEC = 10;
const SYNC_TOLERANCE_MS = SYNC_TOLERANCE_SEC * 1000;

/** The alert that the oven counted down to in its last report, and when it was due (in ms). */
interface Aim {
  alertId: string | undefined;
  end: number;
}

interface Report {
  timer: GuidedTimer;
  /** The oven's countdown to its next alert. */
  countdown: CookingSession['state_notification'];
  /** State of the oven's cook. */
  state: string | undefined;
  now: number;
  /** Whether the countdown belongs to the timer's step, and not to another one. Undefined if the oven doesn't say. */
  isOwn: boolean | undefined;
  /** Whether the oven has already sent the alert at the end of the timer's step. */
  isAlerted?: boolean;
  /** Whether the oven hasn't reported for a while. */
  wasOffline: boolean;
  lastAim?: Aim;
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
export function getTimerCorrection({
  timer,
  countdown,
  state,
  now,
  isOwn,
  isAlerted = false,
  wasOffline,
  lastAim,
}: Report): Partial<GuidedTimer> | undefined {
  const { pause = false, endTimestamp = 0, duration = 0 } = timer;
  const left = endTimestamp - now;
  if (statesBeforeTimer.includes(state)) {
    const isReady = pause && timer.frozenRemainingTime === duration;
    return isReady ? undefined : { pause: true, frozenRemainingTime: duration };
  }
  // Pause the timer if the oven has aborted the cook, for example because nobody turned the tray.
  if (state === ApplianceSessionState.ERROR) return getPauseChange(timer, now);
  // End the timer if the oven has already sent the alert for its end. The user may have shortened the time while the
  // app was closed.
  if (isAlerted && (pause || left > SYNC_TOLERANCE_MS)) return getResumeChange(now, 0);
  // Ignore the last report's alert if its time doesn't match the timer. The timer may already include a change that the
  // oven confirmed after that report.
  const aim = !pause && lastAim && isWithinTolerance(lastAim.end, endTimestamp) ? lastAim : undefined;
  const alertId = countdown?.last_notification ? undefined : countdown?.notification_id;
  if (aim && aim.alertId !== alertId && left > SYNC_TOLERANCE_MS) return getResumeChange(now, 0);
  const ovenLeftMs = countdown?.is_running ? (countdown.remaining_time ?? 0) * 1000 : 0;
  const isPaused = state === ApplianceSessionState.PAUSE;
  // While the oven's door is open, pause the timer at the oven's time. The user may add time before that runs out.
  if (isPaused && isOwn && ovenLeftMs > 0)
    return pause ? undefined : { pause: true, frozenRemainingTime: ovenLeftMs };
  const isCountdownStopped =
    isPaused || (state === ApplianceSessionState.COOKING && !!countdown && !countdown.is_running);
  if (isCountdownStopped) return getPauseChange(timer, now);
  if (pause) {
    const rest = timer.frozenRemainingTime ?? 0;
    // Resume the timer with the oven's time if that belongs to the timer, since the oven may have resumed long before
    // its report arrived.
    return getResumeChange(
      now,
      (isOwn && ovenLeftMs > 0) || isWithinTolerance(ovenLeftMs, rest) ? ovenLeftMs : rest,
    );
  }
  // Whether the oven's time differs from the timer's. A few seconds may be left over from the previous step's time,
  // unless the oven says which time it counts.
  const isOutOfSync =
    (wasOffline || aim) &&
    ovenLeftMs > (isOwn ? 0 : SYNC_TOLERANCE_MS) &&
    !isWithinTolerance(ovenLeftMs, left);
  // Whether the oven's time belongs to this timer. At the timer's end, the oven may already be counting the next step's
  // time.
  const belongsToTimer = left > 0 ? isOwn !== false : isOwn;
  return isOutOfSync && belongsToTimer ? getResumeChange(now, ovenLeftMs) : undefined;
}

/**
 * Returns the change that pauses a timer. Undefined shortly before the timer's end: an oven that waits then has already
 * finished this time, and not begun the next.
 */
function getPauseChange(
  { pause, endTimestamp = 0 }: GuidedTimer,
  now: number,
): Partial<GuidedTimer> | undefined {
  const left = endTimestamp - now;
  return pause || left < SYNC_TOLERANCE_MS ? undefined : { pause: true, frozenRemainingTime: left };
}

const isWithinTolerance = (one: number, other: number) => Math.abs(one - other) < SYNC_TOLERANCE_MS;

const getResumeChange = (now: number, left: number) => ({
  pause: false,
  frozenRemainingTime: 0,
  startTimestamp: now,
  endTimestamp: now + left,
});

interface ForStep {
  guidedId: string;
  index: number;
}

/**
 * Returns the oven's position in its list of alerts, relative to the alert at the end of this step's time: 0 while the
 * oven counts this time, negative before that, and positive after it. Undefined until the oven has reported its alerts.
 * NaN if the alerts don't match the recipe.
 */
function* countPassedAlerts({ guidedId, index }: ForStep): SagaGenerator<number | undefined> {
  const processId = guidedId;
  const alerts = (yield* select(cookingMethodsSelector, { processId }))?.[0]?.cooking_state_notifications;
  if (!alerts) return undefined;
  const timer = (yield* select(cookingTimerStepActionSelector, { guidedId, index }))?.value.properties;
  const count = countAlertsFrom({
    steps: (yield* select(recipeStepsSelector, { guidedId }))?.slice(index) ?? [],
    cookingFuncId: timer?.cooking_func_id,
    notificationCategories: yield* select(notificationCategoriesSelector),
  });
  const { notification_id, last_notification } =
    (yield* select(cookingStateNotificationsSelector, { processId })) ?? {};
  const find = (id: string | undefined) => alerts.findIndex((alert) => alert.notification_id === id);
  const next = last_notification ? find(last_notification) + 1 : find(notification_id);
  const isKnown = count > 0 && count <= alerts.length && next >= 0;
  return isKnown ? next - (alerts.length - count) : Number.NaN;
}

/** Whether the oven counts this step's time, and not another one's. Undefined until it has reported its alerts. */
export function* isOvenTimingStep(step: ForStep): SagaGenerator<boolean | undefined> {
  const passedAlerts = yield* countPassedAlerts(step);
  return passedAlerts === undefined ? undefined : passedAlerts === 0;
}

/** Updates a timer with the oven's last report. `guidedId` is also the id of the oven's cook. */
export function* syncTimerWithOven(
  guidedId: string,
  timer: GuidedTimer | undefined,
  { wasOffline = false, lastAim }: Partial<Pick<Report, 'wasOffline' | 'lastAim'>> = {},
): SagaGenerator<void> {
  const process = yield* select(uniqueProcessSelector, { processId: guidedId });
  if (!timer?.smart || !process?.applianceSession) return;
  const passedAlerts = yield* countPassedAlerts({ guidedId, index: (timer.stepNumber ?? 0) - 1 });
  const change = getTimerCorrection({
    timer,
    countdown: process.cookingSessions?.[0]?.state_notification,
    state: process.applianceSession.state,
    now: Date.now(),
    isOwn: passedAlerts === undefined ? undefined : passedAlerts === 0,
    isAlerted: (passedAlerts ?? 0) > 0,
    wasOffline,
    lastAim,
  });
  if (change) yield* put(globalTimerActions.updateTimer({ ...change, timerId: timer.timerId, guidedId }));
}

function* readAim(guidedId: string, now: number): SagaGenerator<Aim | undefined> {
  const countdown = yield* select(cookingStateNotificationsSelector, { processId: guidedId });
  if (!countdown?.is_running || !countdown.remaining_time) return undefined;
  return { alertId: countdown.notification_id, end: now + countdown.remaining_time * 1000 };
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
  process?: CookProcess,
): boolean {
  const { applianceSession, timestamp = 0 } = process ?? {};
  return !!smart && !!applianceSession && timestamp <= endTimestamp - SYNC_TOLERANCE_MS;
}

/**
 * Whether the time of an oven's step is over, whether the phone or the oven counts it. `process` is the recipe's cook.
 */
export function isTimeOver(timer: GuidedTimer, process: CookProcess | undefined, now: number): boolean {
  const { initial, timerFinished, pause, endTimestamp = 0 } = timer;
  const isPast = !initial && !timerFinished && !pause && endTimestamp <= now;
  return isPast && !isTimerEndUnconfirmed(timer, process);
}

/** Waits until the oven reports on the recipe's cook, or no longer has it. */
export function* awaitOvenReport(guidedId: string): SagaGenerator<void> {
  const isOwn = ({ sessionId }: { sessionId: unknown }) => String(sessionId) === guidedId;
  yield* race([
    takePayload(
      processActionCreators.updateUniqueProcess,
      (payload) => isOwn(payload) && !!payload.process.applianceSession,
    ),
    takePayload(processActionCreators.reportCookEnded, isOwn),
  ]);
  // Wait until the timer has been updated with the report.
  yield* delay(0);
}

/** Keeps timers in sync with ovens that count the same time. */
export function* ovenTimeSyncSaga() {
  const lastReports = new Map<string, { at: number; aim: Aim | undefined }>();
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
    lastReports.set(guidedId, { at: now, aim: yield* readAim(guidedId, now) });
    const timer = yield* select(activeStepActionTimerSelector, { guidedId });
    yield* syncTimerWithOven(guidedId, timer, { wasOffline, lastAim: wasOffline ? undefined : last?.aim });
  });
}
