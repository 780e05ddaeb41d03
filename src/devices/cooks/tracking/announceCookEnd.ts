import { fork, put, type SagaGenerator, select } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { BACKGROUND_REPORT_LIMIT_MS, requestCookIds } from '@/devices/cooks/commands/requestCookIds';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { processActionCreators as actions } from '@/state/process/actions';
import { alarmingOutcomes, CookOutcome } from '@/state/process/cookOutcome';
import { getCookOwner } from '@/state/process/cookOwner';
import { getProbeAddress } from '@/state/process/probeCooks';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { getOutcomeExpiry } from './expectedEnd';
import { awaitCloudAnswer, hasReachedFinalTemp, wasDoneAfterLastReport } from './foodMeasurements';
import { allowNextCook, deleteRecord } from './lifecycle';
import { keepSummaryIfDone } from './missedEnd';
import {
  captureCookOutcome,
  findReplacingCookId,
  type GoneCook,
  resolveCookOutcome,
} from './resolveCookOutcome';
import { showCookOutcome } from './showCookOutcome';

/**
 * Runs a worker that finds out how a cook ended, and informs the user. The worker may have to wait for the appliance
 * and the cloud. If the app is closed meanwhile, the worker starts again when the app is opened.
 */
export function* runCookEndWorker(
  { sessionId, process }: GoneCook,
  handleEnd: () => SagaGenerator<unknown>,
): SagaGenerator<void> {
  yield* put(actions.storePendingEnd({ sessionId, process }));
  yield* withErrorLogging('runCookEndWorker error:', handleEnd)();
  yield* put(actions.storePendingEnd({ sessionId }));
}

/** Returns the stored record of the cook, because its times are adjusted if the phone's clock has changed. */
const getStoredProcess = ({ sessionId, process }: GoneCook) =>
  select(({ Process }) => Process.unsettled[String(sessionId)] ?? process);

/**
 * Finds out what happened to a cook that its appliance no longer has, and dispatches `reportCookEnded`. If the outcome
 * is unknown, the cloud's measurements may show how hot the food got.
 */
export function* announceCookEnd(
  cook: GoneCook,
  measure: (
    sessionId: string,
    process: CookProcess,
  ) => SagaGenerator<boolean | undefined> = wasDoneAfterLastReport,
): SagaGenerator<{ outcome: CookOutcome; newsUntil: number }> {
  let process = yield* getStoredProcess(cook);
  const { deviceId = '' } = process;
  const sessionId = String(cook.sessionId);
  let outcome = cook.outcome ?? (yield* select(resolveCookOutcome, { ...cook, process }, Date.now()));
  const successor = yield* select(findReplacingCookId, cook);
  if (getProbeAddress(process) && outcome === CookOutcome.Unknown) {
    const wasHot = yield* awaitCloudAnswer(measure(sessionId, process));
    process = yield* getStoredProcess(cook);
    if (wasHot) outcome = yield* select(resolveCookOutcome, { ...cook, process, wasHot }, Date.now());
  }
  const newsUntil = yield* select(getOutcomeExpiry, process, Date.now());
  yield* put(actions.reportCookEnded({ sessionId, deviceId, outcome, process, successor, newsUntil }));
  return { outcome, newsUntil };
}

/** Whether a hub still has a cook that was missing from its list. The list may have been an old one that came late. */
export function* isStillOnHub({ sessionId, process: { deviceId = '' } }: GoneCook): SagaGenerator<boolean> {
  if (!thermometerTypes.includes(yield* select(modelNumberSelector, { deviceId }))) return false;
  return !!(yield* requestCookIds(deviceId, BACKGROUND_REPORT_LIMIT_MS))?.includes(String(sessionId));
}

function* announceManualCookEnd(
  cook: ReturnType<typeof captureCookOutcome> & { deviceId: string; isOwn: boolean },
): SagaGenerator<void> {
  const { sessionId, process, deviceId, isOwn, outcome: first } = cook;
  const isRelevant = Date.now() < (yield* select(getOutcomeExpiry, process, Date.now()));
  const isOfProbe = isRelevant && !!process.probe_address;
  // Store the first outcome at once for the cook's page, which may be open. The user can also open it later, for
  // example from an old notification.
  if (isOfProbe) {
    const { probe_address: subDeviceId, name: sessionName, description } = process;
    const sessionDescription = description as string | undefined;
    const session = { fate: first, subDeviceId, sessionName, sessionDescription };
    yield* put(actions.updateSessionDetail({ sessionId, session }));
  }
  const updateOutcome = (outcome?: CookOutcome) =>
    put(actions.updateSessionDetail({ sessionId, session: { fate: outcome } }));
  if (alarmingOutcomes.includes(first) && (yield* isStillOnHub(cook))) {
    if (isOfProbe) yield* updateOutcome();
    return;
  }
  const { outcome, newsUntil } = yield* announceCookEnd(
    cook,
    process.probe_address ? keepSummaryIfDone : hasReachedFinalTemp,
  );
  if (!(yield* select(deviceSelector, { deviceId }))) return;
  if (isOfProbe && outcome !== first) yield* updateOutcome(outcome);
  if (isOwn) yield* showCookOutcome({ outcome, startedFrom: 'manual', deviceId, newsUntil });
}

/**
 * Removes a cook. If the user didn't end it on purpose, the phone that has started the cook informs them. Otherwise the
 * cook's card would disappear without a reason, with the food half done.
 */
export function* removeProcess({ payload }: ReturnType<typeof actions.removeProcess>): SagaGenerator<void> {
  const { sessionId, userIntended } = payload;
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  const { deviceId = payload.deviceId } = process ?? {};
  // Determine the owner before the record is deleted.
  const isOwn = (yield* select(getCookOwner, { deviceId, sessionId })) === 'phone';
  yield* fork(withErrorLogging('deleteRecord error:', deleteRecord), payload, process);
  if (!deviceId) return;
  if (userIntended) return yield* allowNextCook({ deviceId, sessionId: String(sessionId) });
  if (!process) return;
  const cook = {
    ...(yield* select(captureCookOutcome, { sessionId, process }, Date.now())),
    deviceId,
    isOwn,
  };
  yield* runCookEndWorker(cook, () => announceManualCookEnd(cook));
}
