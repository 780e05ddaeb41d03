import { delay, put, race, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { clockSet } from '@/state/access/clock';
import { concerning } from '@/state/access/concerning';
import { takePayload } from '@/state/access/outcome';
import type { CookingSession } from '@/state/device/cookReports';
import { notificationCategoriesSelector } from '@/state/device/selectors';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { cookingTimerStepActionSelector, recipeStepsSelector } from '@/state/guidedCooking/selectors';
import { StepCook, stepFates } from '@/state/guidedCooking/stepCook';
import { processActionCreators } from '@/state/process/actions';
import {
  cookingMethodsSelector,
  cookingStateNotificationsSelector,
  uniqueProcessSelector,
} from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { countAlertsFrom } from '../oven/ovenCookSettings';

/** The phone and the oven come to the end of a time that they count together within so many seconds. */
export const TOGETHER_SEC = 10;
const TOGETHER_MS = TOGETHER_SEC * 1000;

/** What the oven counted down to by its last report, and when that was due. */
interface Aim {
  alertId: string | undefined;
  end: number;
}

interface Report {
  timer: GuidedTimer;
  /** What the oven counts down to. */
  countdown: CookingSession['state_notification'];
  /** Of the oven's cook. */
  state: string | undefined;
  now: number;
  /** Whether that is the time of the timer's step, and not that of another one; nothing when the oven doesn't say. */
  isOwn: boolean | undefined;
  /** The oven has called at the end of the timer's step. */
  isCalled?: boolean;
  /** Nothing was heard of the oven for a while. */
  wasAway: boolean;
  lastAim?: Aim;
}

/** Its time is still to come: somebody has set the oven going again after it had lost its cook. */
const beforehand: readonly (string | undefined)[] = [
  ApplianceSessionState.ATTENDED_BLOCK,
  ApplianceSessionState.PREHEAT,
  ApplianceSessionState.PREHEAT_DONE,
];

/**
 * What changes of a timer that the oven counts too. The oven stands while somebody turns the tray: without that the recipe
 * would be over, and the oven off, before the food is done. So it would when somebody adds time at the oven or on another
 * phone.
 */
export function followOvenTime({
  timer,
  countdown,
  state,
  now,
  isOwn,
  isCalled = false,
  wasAway,
  lastAim,
}: Report): Partial<GuidedTimer> | undefined {
  const { pause = false, endTimestamp = 0, duration = 0 } = timer;
  const left = endTimestamp - now;
  if (beforehand.includes(state)) {
    const isReady = pause && timer.frozenRemainingTime === duration;
    return isReady ? undefined : { pause: true, frozenRemainingTime: duration };
  }
  // It has broken off the cook, as when nobody came to turn the tray.
  if (state === ApplianceSessionState.ERROR) return stand(timer, now);
  // Somebody may have shortened this time while the app was closed.
  if (isCalled && (pause || left > TOGETHER_MS)) return goOn(now, 0);
  // By its answer to a change the timer may have been told more than the report that was on its way.
  const aim = !pause && lastAim && isTogether(lastAim.end, endTimestamp) ? lastAim : undefined;
  const alertId = countdown?.last_notification ? undefined : countdown?.notification_id;
  if (aim && aim.alertId !== alertId && left > TOGETHER_MS) return goOn(now, 0);
  const ofOven = countdown?.is_running ? (countdown.remaining_time ?? 0) * 1000 : 0;
  const isPaused = state === ApplianceSessionState.PAUSE;
  // Somebody looks in, and may give this time some more before it is over.
  if (isPaused && isOwn && ofOven > 0)
    return pause ? undefined : { pause: true, frozenRemainingTime: ofOven };
  const isStanding =
    isPaused || (state === ApplianceSessionState.COOKING && !!countdown && !countdown.is_running);
  if (isStanding) return stand(timer, now);
  if (pause) {
    const rest = timer.frozenRemainingTime ?? 0;
    // The oven may have gone on long before the phone hears of it.
    return goOn(now, (isOwn && ofOven > 0) || isTogether(ofOven, rest) ? ofOven : rest);
  }
  // A few seconds may be the last ones of the time before, unless the oven says whose they are.
  const isLost = (wasAway || aim) && ofOven > (isOwn ? 0 : TOGETHER_MS) && !isTogether(ofOven, left);
  // At its end the oven may have gone on to the next time already.
  const isMeant = left > 0 ? isOwn !== false : isOwn;
  return isLost && isMeant ? goOn(now, ofOven) : undefined;
}

/** Close to its end it isn't this time for which the oven waits, but the next. */
function stand({ pause, endTimestamp = 0 }: GuidedTimer, now: number): Partial<GuidedTimer> | undefined {
  const left = endTimestamp - now;
  return pause || left < TOGETHER_MS ? undefined : { pause: true, frozenRemainingTime: left };
}

const isTogether = (one: number, other: number) => Math.abs(one - other) < TOGETHER_MS;

const goOn = (now: number, left: number) => ({
  pause: false,
  frozenRemainingTime: 0,
  startTimestamp: now,
  endTimestamp: now + left,
});

interface ForStep {
  guidedId: string;
  index: number;
}

/** By how many alerts the oven is past the one at the end of this step; nothing until it has told of its alerts. */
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

/** Whether the oven counts the time of this step, and not that of another one; nothing until it has told of its alerts. */
export function* isStepCounted(step: ForStep): SagaGenerator<boolean | undefined> {
  const passed = yield* countPassedAlerts(step);
  return passed === undefined ? undefined : passed === 0;
}

/** An oven's cook has the id of its recipe's session. */
export function* alignWithOven(
  guidedId: string,
  timer: GuidedTimer | undefined,
  { wasAway = false, lastAim }: Partial<Pick<Report, 'wasAway' | 'lastAim'>> = {},
): SagaGenerator<void> {
  const process = yield* select(uniqueProcessSelector, { processId: guidedId });
  if (!timer?.smart || !process?.applianceSession) return;
  const passed = yield* countPassedAlerts({ guidedId, index: (timer.stepNumber ?? 0) - 1 });
  const change = followOvenTime({
    timer,
    countdown: process.cookingSessions?.[0]?.state_notification,
    state: process.applianceSession.state,
    now: Date.now(),
    isOwn: passed === undefined ? undefined : passed === 0,
    isCalled: (passed ?? 0) > 0,
    wasAway,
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
 * The oven's cook was ended, and not by the recipe: the food isn't done until somebody sets the oven going again. What the phone has counted
 * since it last heard the oven, nothing has cooked.
 */
function* standWithoutOven({ payload }: ReturnType<typeof processActionCreators.cookOver>) {
  const { process, fate } = payload;
  const guidedId = String(payload.sessionId);
  const timer = yield* select(activeStepActionTimerSelector, { guidedId });
  if (!timer?.smart || timer.pause || timer.timerFinished || stepFates[fate] === StepCook.Done) return;
  // Also at its very end: the next time would begin, and give the oven its cook again before anybody has heard.
  const { timerId, endTimestamp = 0 } = timer;
  const frozenRemainingTime = Math.max(0, endTimestamp - (process.timestamp ?? Date.now()));
  yield* put(globalTimerActions.updateTimer({ pause: true, frozenRemainingTime, timerId, guidedId }));
}

/**
 * Whether a time that the oven counts too is over by the phone's count alone. That makes no food done: the oven may have lost its power since
 * it was last heard, or got more time.
 */
export function isOpenUntilHeard({ smart, endTimestamp = 0 }: GuidedTimer, process?: CookProcess): boolean {
  const { applianceSession, timestamp = 0 } = process ?? {};
  return !!smart && !!applianceSession && timestamp <= endTimestamp - TOGETHER_MS;
}

/** Whether the time of an oven's step is over, for whoever counts it. `process`: the recipe's cook. */
export function isTimeOver(timer: GuidedTimer, process: CookProcess | undefined, now: number): boolean {
  const { initial, timerFinished, pause, endTimestamp = 0 } = timer;
  const isPast = !initial && !timerFinished && !pause && endTimestamp <= now;
  return isPast && !isOpenUntilHeard(timer, process);
}

/** Waits until a recipe's oven says something of its cook, or has it no more. */
export function* hearOven(guidedId: string): SagaGenerator<void> {
  const isOwn = ({ sessionId }: { sessionId: unknown }) => String(sessionId) === guidedId;
  yield* race([
    takePayload(
      processActionCreators.updateUniqueProcess,
      (payload) => isOwn(payload) && !!payload.process.applianceSession,
    ),
    takePayload(processActionCreators.cookOver, isOwn),
  ]);
  // The timer follows that first.
  yield* delay(0);
}

/** Keeps the timers that ovens count too in step with them. */
export function* followOvenTimeSaga() {
  const heard = new Map<string, { at: number; aim: Aim | undefined }>();
  const { match } = processActionCreators.updateUniqueProcess;
  const ofOvens = concerning(match, (_state, { process }) => !!process.cookingSessions);
  yield* takeEvery(processActionCreators.cookOver, standWithoutOven);
  // What was heard by the old time can't be compared any more: the next report counts like the first after an absence.
  yield* takeEvery(clockSet, () => heard.clear());
  yield* takeEvery(ofOvens, function* ({ payload }) {
    const guidedId = String(payload.sessionId);
    const now = Date.now();
    const last = heard.get(guidedId);
    const wasAway = now - (last?.at ?? 0) > TOGETHER_MS;
    heard.set(guidedId, { at: now, aim: yield* readAim(guidedId, now) });
    const timer = yield* select(activeStepActionTimerSelector, { guidedId });
    yield* alignWithOven(guidedId, timer, { wasAway, lastAim: wasAway ? undefined : last?.aim });
  });
}
