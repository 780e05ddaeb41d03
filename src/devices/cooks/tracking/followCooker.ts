import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceIsStop, getReportedCook } from '@/base/catalogue/cookerStatus';
import { COOKING_CATEGORY, type CookingCategory } from '@/base/catalogue/cookingCategory';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import type { CookState, DeviceRecord } from '@/state/device/types';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import { processActionCreators as actions } from '@/state/process/actions';
import {
  deletedProcessesSelector,
  processSessionIdSelector,
  uniqueProcessesSelector,
  uniqueProcessSelector,
} from '@/state/process/selectors';
import type { ApplianceUpdate, CookerWord, CookProcess } from '@/state/process/types';
import { isLedHere } from './lifecycle';
import { readCookerWord } from './plannedEnd';
import { settleEnd } from './settleEnd';

type Processes = Readonly<Record<string, CookProcess>>;

const { GUIDED_COOKING, PRESET, CALCULATOR, FAVORITE } = COOKING_CATEGORY;
const NAMED_CATEGORIES: readonly unknown[] = [PRESET, CALCULATOR, FAVORITE];

const isStopped = ({ operating_state = 0 }: CookState) => deviceIsStop(operating_state);

const isGuided = ({ category, session_id = 0 }: CookState, processes: Processes) =>
  category === GUIDED_COOKING || processes[session_id]?.type === GUIDED_COOKING;

/** A guided recipe ends its cooks itself, also one that only has the cooker linked. */
export const shouldRemoveProcess = (state: CookState, processes: Processes): boolean =>
  !isGuided(state, processes) && !state.gc_link && (isStopped(state) || !state.session_id);

export const shouldStartProcess = (device: DeviceRecord, processes: Processes): boolean => {
  const { state = {}, is_wifi_connected } = device;
  const isTracked = !!processes[state.session_id ?? 0];
  return !isGuided(state, processes) && !isTracked && !isStopped(state) && !!is_wifi_connected;
};

export const getProcessData = (state: CookState, modelNumber: string, deviceId: string): CookProcess => ({
  type: (state.category ?? 0) as CookingCategory,
  data: { state, statusText: (NAMED_CATEGORIES.includes(state.category) && state.name) || '' },
  model_number: modelNumber,
  deviceId,
});

/** The recipe of a document hears from its cooker alone whether that cooks for it. */
function* followDocuments(deviceId: string, state: CookState) {
  const current = getReportedCook(state);
  const model_number = yield* select(modelNumberSelector, { deviceId });
  for (const [sessionId, process] of Object.entries(yield* select(uniqueProcessesSelector))) {
    const inSession = sessionId === current;
    // The app may have been closed while it took note of an end: then the record still has the cooker.
    const isNews = inSession ? !process.inSession : process.deviceId === deviceId;
    if (!isDocumentRecord(process) || !isNews) continue;
    const report = inSession ? { inSession, deviceId, model_number } : { inSession };
    yield* put(actions.updateUniqueProcess({ sessionId, process: report }));
    // What cooks on for a recipe that is over is then removed, as others are.
    if (!inSession && isLedHere(process)) yield* settleEnd({ sessionId, process });
  }
}

/** A guided recipe outlives its cooks, of which it may have several. One that the cooker has told of is over when that tells of none. */
function* followRecipes(deviceId: string): SagaGenerator<void> {
  const current = getReportedCook((yield* select(deviceSelector, { deviceId }))?.state);
  for (const [sessionId, process] of Object.entries(yield* select(uniqueProcessesSelector))) {
    const isTold = process.deviceId === deviceId && !!process.lastWord && sessionId !== current;
    if (!isTold || !isLedHere(process) || isDocumentRecord(process)) continue;
    yield* put(actions.updateUniqueProcess({ sessionId, process: { lastWord: undefined } }));
    yield* settleEnd({ sessionId, process });
  }
}

/** A cook takes longer or shorter by more than its cooker's estimates waver. */
const CHANGE_MS = 60_000;

function readWord({ state = {}, status }: DeviceRecord, known?: CookerWord): CookerWord {
  const error = status?.operating_error || undefined;
  // One that was mended and comes again is a new one.
  const oldError = !known || known.oldError === error ? error : undefined;
  return { ...readCookerWord(state, Date.now()), oldError };
}

/** Keeps what becomes of no interest with every second out of the record. */
function* noteWord(deviceId: string): SagaGenerator<void> {
  const device = (yield* select(deviceSelector, { deviceId })) ?? {};
  const sessionId = getReportedCook(device.state);
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!process) return;
  const { lastWord: known } = process;
  const lastWord = readWord(device, known);
  const isSame = known?.operatingState === lastWord.operatingState && known?.oldError === lastWord.oldError;
  if (isSame && Math.abs(lastWord.until - (known?.until ?? 0)) < CHANGE_MS) return;
  yield* put(actions.updateUniqueProcess({ sessionId, process: { lastWord } }));
}

/** Keeps a cooker's cook in step with what the cooker reports. */
export function* handleV1Process(update: ApplianceUpdate): SagaGenerator<void> {
  yield* followCook(update);
  yield* noteWord(update.deviceId);
}

function* followCook({ deviceId, device, knewAt }: ApplianceUpdate): SagaGenerator<void> {
  const { state } = device ?? {};
  if (!device || !state) return;
  yield* followDocuments(deviceId, state);
  yield* followRecipes(deviceId);
  const processes = yield* select(uniqueProcessesSelector);
  const { session_id: reported = 0 } = state;
  // A cooker goes on reporting for a moment what the user has just ended.
  const isEnded = (yield* select(deletedProcessesSelector)).includes(String(reported));
  const starts = !!reported && !isEnded && shouldStartProcess(device, processes);
  if (shouldRemoveProcess(state, processes)) {
    const sessionId = yield* select(processSessionIdSelector, { deviceId });
    // A recipe that this phone follows stays, whatever its cooker does.
    if (sessionId && !processes[sessionId]?.guidedId) {
      // What the phone has heard since it is back, the cooker hasn't lost while it was away.
      yield* put(actions.updateUniqueProcess({ sessionId, process: { timestamp: knewAt } }));
      const isDone = state.operating_state === OPERATING_STATE.DONE;
      yield* put(actions.removeProcess({ sessionId, isDone }));
    }
  } else if (isStopped(state) || isGuided(state, processes)) {
    // Its recipe keeps the cooker. What somebody had set there by hand before is over all the same.
    for (const [sessionId, { deviceId: owner, data }] of Object.entries(processes)) {
      const isCurrent = !isStopped(state) && sessionId === String(reported);
      if (owner === deviceId && data && !isCurrent) yield* put(actions.removeProcess({ sessionId }));
    }
  }
  if (!starts) return;
  // It has one cook at a time: an earlier one ended while nobody listened.
  for (const [sessionId, { deviceId: owner, type }] of Object.entries(processes)) {
    if (owner === deviceId && type !== GUIDED_COOKING) yield* put(actions.removeProcess({ sessionId }));
  }
  const modelNumber = yield* select(modelNumberSelector, { deviceId });
  // The phone may be put away before the cooker speaks again.
  const lastWord = readWord(device);
  yield* put(actions.startProcess({ ...getProcessData(state, modelNumber, deviceId), lastWord }));
}
