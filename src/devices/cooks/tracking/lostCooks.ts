import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes, smartToafTypes } from '@/base/catalogue/appliances';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getReportTime } from '@/base/catalogue/cookerStatus';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { deviceSelector, isDeviceRunningSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import { processActionCreators as actions } from '@/state/process/actions';
import { CookLink, cookLinkSelector } from '@/state/process/heard';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { ApplianceUpdate, CookProcess } from '@/state/process/types';
import { getCurrentCooks, whoseCook } from '@/state/process/whose';
import type { RootState } from '@/state/slices';
import { isLedHere } from './lifecycle';

const { DELAY_START, PREHEAT, PREHEAT_DONE, COOKING, PAUSE } = ApplianceSessionState;
const unfinished: readonly (string | undefined)[] = [DELAY_START, PREHEAT, PREHEAT_DONE, COOKING, PAUSE];
/** The cooking time begins after these, of ovens and of cookers. */
const preparing: readonly unknown[] = [
  DELAY_START,
  PREHEAT,
  OPERATING_STATE.DELAY_START,
  OPERATING_STATE.PREHEATING,
  OPERATING_STATE.PREHEAT_DONE,
  OPERATING_STATE.BUILD_PRESSURE,
];

/** Pressure comes and goes without a time that anybody knows. */
const PATIENCE_MS = 10 * 60_000;

/** What an appliance has last said of food that it still cooked: when that was, and until when that takes, in ms. */
function readUnfinished(
  state: RootState,
  { deviceId, applianceSession, cookingSessions, timestamp }: CookProcess,
) {
  const cook = deviceSelector(state, { deviceId })?.state ?? {};
  const isUnfinished = applianceSession
    ? unfinished.includes(applianceSession.state)
    : isDeviceRunningSelector(state, { deviceId }) && cook.operating_state !== OPERATING_STATE.KEEP_WARM;
  if (!isUnfinished) return undefined;
  const heardAt = (applianceSession ? timestamp : getReportTime(cook)) ?? 0;
  const { state_remaining_time: stageSec = 0 } = applianceSession ?? cook;
  const ovenSec = cookingSessions?.[0]?.remaining_cooking_time;
  const isPreparing = preparing.includes(applianceSession?.state ?? cook.operating_state);
  const left = isPreparing
    ? stageSec + (ovenSec ?? cook.cooking_time ?? 0)
    : Math.max(stageSec, ovenSec ?? 0);
  return { heardAt, until: heardAt + left * 1000 };
}

/**
 * Whether food was still cooking when its appliance was heard last. Somebody who unplugs it after dinner loses nothing, nor
 * does who hears of it a day later.
 */
export function isInterrupted(state: RootState, process: CookProcess, patienceMs = PATIENCE_MS): boolean {
  const cook = readUnfinished(state, process);
  return !!cook && Date.now() < cook.until + patienceMs;
}

/** Of cookers and ovens: a hub has a battery. A recipe speaks for its cook itself; that of a document asks by this mark. */
const isConcerned = ({ deviceUsed = '', model_number = deviceUsed, ...process }: CookProcess) =>
  [...smartCookerTypes, ...smartToafTypes].includes(model_number) &&
  (isDocumentRecord(process) || !isLedHere(process));

export const findInterrupted = (state: RootState, deviceId: string): string[] =>
  cookLinkSelector(state, { deviceId }) === CookLink.ApplianceLost
    ? Object.entries(uniqueProcessesSelector(state)).flatMap(([id, process]) =>
        process.deviceId === deviceId &&
        !process.isInterrupted &&
        isConcerned(process) &&
        isInterrupted(state, process)
          ? id
          : [],
      )
    : [];

/** Remembers that a cook's appliance was lost in the middle of it. */
export function* noteInterruption(deviceId: string): SagaGenerator<void> {
  for (const sessionId of findInterrupted(yield* select(), deviceId)) {
    yield* put(actions.updateUniqueProcess({ sessionId, process: { isInterrupted: true } }));
  }
}

/** An oven that cooks has spoken so lately. Else it is the phone that has slept, and somebody may have ended the cook meanwhile. */
const HEARD_MS = 75_000;

/**
 * Remembers what cooked when the phone heard nothing, as it was offline or the app closed: an appliance may lose its power, and be
 * back before the phone is. An oven doesn't say whether somebody has ended its cook, so that counts only when the phone goes offline.
 */
export function* noteSilence(isOffline: boolean): SagaGenerator<void> {
  const state: RootState = yield* select();
  for (const [sessionId, process] of Object.entries(uniqueProcessesSelector(state))) {
    const cook = isConcerned(process) ? readUnfinished(state, process) : undefined;
    if (!cook) continue;
    if (process.applianceSession && (!isOffline || Date.now() - cook.heardAt > HEARD_MS)) continue;
    yield* put(actions.updateUniqueProcess({ sessionId, process: { unheardUntil: cook.until } }));
  }
}

/** Whether a cook that its appliance hasn't any more was lost in the middle: it isn't done, and nobody has ended it. */
export function wasLost(
  state: RootState,
  { deviceId, isInterrupted: isLost, unheardUntil = 0 }: CookProcess,
): boolean {
  const { operating_state, state_progress_percent } = deviceSelector(state, { deviceId })?.state ?? {};
  // A cooker knows how far it had come, also when somebody has stopped it. One without power doesn't.
  if (operating_state === OPERATING_STATE.DONE || state_progress_percent === 100) return false;
  return !!isLost || (!state_progress_percent && Date.now() < unheardUntil);
}

const tellsOfCook = ({ state, device_state }: DeviceRecord = {}) =>
  state?.operating_state !== undefined || device_state !== undefined;

/** The appliance is back and cooks on: what becomes of the cook now has other reasons. */
export function* forgetInterruption({ deviceId, device }: ApplianceUpdate): SagaGenerator<void> {
  if (!tellsOfCook(device)) return;
  for (const [sessionId, process] of Object.entries(yield* select(uniqueProcessesSelector))) {
    if (process.deviceId !== deviceId || !(process.isInterrupted || process.unheardUntil)) continue;
    const heard = { isInterrupted: false, unheardUntil: undefined };
    yield* put(actions.updateUniqueProcess({ sessionId, process: heard }));
  }
}

/**
 * The appliance is back and has forgotten the cook. Whoever started that is told: else its card would go without a word, and the
 * food lie there half done.
 */
export function* tellOfInterruption({
  payload: { sessionId, userIntended },
}: ReturnType<typeof actions.removeProcess>): SagaGenerator<void> {
  const state: RootState = yield* select();
  const process = uniqueProcessSelector(state, { processId: sessionId }) ?? {};
  if (userIntended || !wasLost(state, process)) return;
  const { deviceId } = process;
  // It leaves the account, or somebody has been there and cooks something else.
  if (!deviceSelector(state, { deviceId }) || getCurrentCooks(state, { deviceId }).length > 0) return;
  if (whoseCook(state, { deviceId, sessionId }) !== 'phone') return;
  yield* put(globalErrorActionCreators.processErrorMessage({ code: 'cook_interrupted', deviceId }));
}
