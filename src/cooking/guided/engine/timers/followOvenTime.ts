import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { concerning } from '@/state/access/concerning';
import type { CookingSession } from '@/state/device/cookReports';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';

/** The phone and the oven come to the end of a time that they count together within so many seconds. */
export const TOGETHER_SEC = 10;
const TOGETHER_MS = TOGETHER_SEC * 1000;

interface Report {
  timer: GuidedTimer;
  /** What the oven counts down to. */
  countdown: CookingSession['state_notification'];
  /** Of the oven's cook. */
  state: string | undefined;
  now: number;
  /** Nothing was heard of the oven for a while. */
  wasAway: boolean;
}

/**
 * What changes of a timer that the oven counts too. The oven stands while somebody turns the tray: without that the recipe
 * would be over, and the oven off, before the food is done.
 */
export function followOvenTime({
  timer,
  countdown,
  state,
  now,
  wasAway,
}: Report): Partial<GuidedTimer> | undefined {
  const { pause = false, endTimestamp = 0 } = timer;
  const left = endTimestamp - now;
  const isStanding =
    state === ApplianceSessionState.PAUSE ||
    (state === ApplianceSessionState.COOKING && !!countdown && !countdown.is_running);
  if (isStanding) {
    // Close to its end it isn't this time for which the oven waits, but the next.
    return pause || left < TOGETHER_MS ? undefined : { pause: true, frozenRemainingTime: left };
  }
  const ofOven = countdown?.is_running ? (countdown.remaining_time ?? 0) * 1000 : 0;
  if (pause) {
    const rest = timer.frozenRemainingTime ?? 0;
    return goOn(now, isTogether(ofOven, rest) ? ofOven : rest);
  }
  const isLost = wasAway && left > 0 && ofOven > TOGETHER_MS && !isTogether(ofOven, left);
  return isLost ? goOn(now, ofOven) : undefined;
}

const isTogether = (one: number, other: number) => Math.abs(one - other) < TOGETHER_MS;

const goOn = (now: number, left: number) => ({
  pause: false,
  frozenRemainingTime: 0,
  startTimestamp: now,
  endTimestamp: now + left,
});

/** An oven's cook has the id of its recipe's session. */
export function* alignWithOven(guidedId: string, wasAway = false): SagaGenerator<void> {
  const timer = yield* select(activeStepActionTimerSelector, { guidedId });
  const process = yield* select(uniqueProcessSelector, { processId: guidedId });
  if (!timer?.smart || !process?.applianceSession) return;
  const change = followOvenTime({
    timer,
    countdown: process.cookingSessions?.[0]?.state_notification,
    state: process.applianceSession.state,
    now: Date.now(),
    wasAway,
  });
  if (change) yield* put(globalTimerActions.updateTimer({ ...change, timerId: timer.timerId, guidedId }));
}

/** Keeps the timers that ovens count too in step with them. */
export function* followOvenTimeSaga() {
  const heardAt = new Map<string, number>();
  const { match } = processActionCreators.updateUniqueProcess;
  const ofOvens = concerning(match, (_state, { process }) => !!process.cookingSessions);
  yield* takeEvery(ofOvens, function* ({ payload }) {
    const guidedId = String(payload.sessionId);
    const now = Date.now();
    const wasAway = now - (heardAt.get(guidedId) ?? 0) > TOGETHER_MS;
    heardAt.set(guidedId, now);
    yield* alignWithOven(guidedId, wasAway);
  });
}
