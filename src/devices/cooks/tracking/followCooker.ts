import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceIsStop, getReportedSessionId } from '@/base/catalogue/cookerStatus';
import { COOKING_CATEGORY, type CookingCategory } from '@/base/catalogue/cookingCategory';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import type { CookerState, DeviceRecord } from '@/state/device/types';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { processActionCreators as actions } from '@/state/process/actions';
import {
  deletedProcessesSelector,
  processSessionIdSelector,
  uniqueProcessesSelector,
  uniqueProcessSelector,
} from '@/state/process/selectors';
import type {
  CookerProcess,
  CookerStageReport,
  CookProcess,
  DecodedApplianceReport,
} from '@/state/process/types';
import { announceCookEnd } from './announceCookEnd';
import { getCookerStageReport } from './expectedEnd';
import { isRecipeCookOnThisPhone } from './lifecycle';

type Processes = Readonly<Record<string, CookProcess>>;

const { GUIDED_COOKING, PRESET, CALCULATOR, FAVORITE } = COOKING_CATEGORY;
const NAMED_CATEGORIES: readonly unknown[] = [PRESET, CALCULATOR, FAVORITE];

const isStopped = ({ operating_state = 0 }: CookerState) => deviceIsStop(operating_state);

const isGuided = ({ category, session_id = 0 }: CookerState, processes: Processes) =>
  category === GUIDED_COOKING || processes[session_id]?.type === GUIDED_COOKING;

/**
 * Whether a manual cook is over. Guided recipes end their cooks themselves, also while the cooker is only linked to
 * them.
 */
export const shouldRemoveProcess = (state: CookerState, processes: Processes): boolean =>
  !isGuided(state, processes) && !state.gc_link && (isStopped(state) || !state.session_id);

export const shouldStartProcess = (device: DeviceRecord, processes: Processes): boolean => {
  const { state = {}, is_wifi_connected } = device;
  const isTracked = !!processes[state.session_id ?? 0];
  return !isGuided(state, processes) && !isTracked && !isStopped(state) && !!is_wifi_connected;
};

export const getProcessData = (state: CookerState, modelNumber: string, deviceId: string): CookerProcess => ({
  type: (state.category ?? 0) as CookingCategory,
  data: { state, statusText: (NAMED_CATEGORIES.includes(state.category) && state.name) || '' },
  model_number: modelNumber,
  deviceId,
});

/**
 * Records whether the cooker is cooking for a recipe document (`guidedCookingV2`), which has no other source for this.
 */
function* followDocuments(deviceId: string, state: CookerState) {
  const current = getReportedSessionId(state);
  const model_number = yield* select(modelNumberSelector, { deviceId });
  for (const [sessionId, process] of Object.entries(yield* select(uniqueProcessesSelector))) {
    const inSession = sessionId === current;
    // If the app was closed while it recorded the end of a cook, the record still contains the cooker's id. Then record
    // the end again.
    const hasChanged = inSession ? !process.inSession : process.deviceId === deviceId;
    if (!isDocumentCook(process) || !hasChanged) continue;
    const report = inSession ? { inSession, deviceId, model_number } : { inSession };
    yield* put(actions.updateUniqueProcess({ sessionId, process: report }));
    // Report the end to the recipe if this phone still follows it. Otherwise the cook is removed like a manual one.
    if (!inSession && isRecipeCookOnThisPhone(process)) yield* announceCookEnd({ sessionId, process });
  }
}

/**
 * Finds out that a guided recipe's cook is over, because the cooker has reported it before and doesn't any more. The
 * recipe continues, and may have further cooks.
 */
function* followRecipes(deviceId: string): SagaGenerator<void> {
  const current = getReportedSessionId((yield* select(deviceSelector, { deviceId }))?.state);
  for (const [sessionId, process] of Object.entries(yield* select(uniqueProcessesSelector))) {
    const hasEnded = process.deviceId === deviceId && !!process.lastWord && sessionId !== current;
    if (!hasEnded || !isRecipeCookOnThisPhone(process) || isDocumentCook(process)) continue;
    yield* put(actions.updateUniqueProcess({ sessionId, process: { lastWord: undefined } }));
    yield* announceCookEnd({ sessionId, process });
  }
}

/** Minimum change of the expected end that is stored, in ms. Smaller changes only correct the cooker's estimate. */
const CHANGE_MS = 60_000;

function getLastReport({ state = {}, status }: DeviceRecord, known?: CookerStageReport): CookerStageReport {
  const error = status?.operating_error || undefined;
  // Remember an error that the cooker already had when its cook began, as it isn't the reason if the cook ends. If the
  // error was fixed and occurs again, it counts as a new one.
  const oldError = !known || known.oldError === error ? error : undefined;
  return { ...getCookerStageReport(state, Date.now()), oldError };
}

/**
 * Stores the cooker's last report about its cook. Small changes of the remaining time are left out, so that the record
 * doesn't change every second.
 */
function* storeLastReport(deviceId: string): SagaGenerator<void> {
  const device = (yield* select(deviceSelector, { deviceId })) ?? {};
  const sessionId = getReportedSessionId(device.state);
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!process) return;
  const { lastWord: known } = process;
  const lastReport = getLastReport(device, known);
  const isSame =
    known?.operatingState === lastReport.operatingState && known?.oldError === lastReport.oldError;
  if (isSame && Math.abs(lastReport.until - (known?.until ?? 0)) < CHANGE_MS) return;
  yield* put(actions.updateUniqueProcess({ sessionId, process: { lastWord: lastReport } }));
}

/** Updates the record of a cooker's cook from the cooker's report. */
export function* handleV1Process(update: DecodedApplianceReport): SagaGenerator<void> {
  yield* followCook(update);
  yield* storeLastReport(update.deviceId);
}

function* followCook({ deviceId, device, previousReportAt }: DecodedApplianceReport): SagaGenerator<void> {
  const { state } = device ?? {};
  if (!device || !state) return;
  yield* followDocuments(deviceId, state);
  yield* followRecipes(deviceId);
  const processes = yield* select(uniqueProcessesSelector);
  const { session_id: reported = 0 } = state;
  // Whether the user has ended the reported cook. The cooker may continue to report it for a moment.
  const isEnded = (yield* select(deletedProcessesSelector)).includes(String(reported));
  const starts = !!reported && !isEnded && shouldStartProcess(device, processes);
  if (shouldRemoveProcess(state, processes)) {
    const sessionId = yield* select(processSessionIdSelector, { deviceId });
    // Keep the record if it belongs to a recipe that this phone follows, even if the cooker has stopped.
    if (sessionId && !processes[sessionId]?.guidedId) {
      // Store when the cooker last reported this cook. If that was after the phone and the cooker had reconnected, the
      // cook didn't end while one of them was offline.
      yield* put(actions.updateUniqueProcess({ sessionId, process: { timestamp: previousReportAt } }));
      const isDone = state.operating_state === OPERATING_STATE.DONE;
      yield* put(actions.removeProcess({ sessionId, isDone }));
    }
  } else if (isStopped(state) || isGuided(state, processes)) {
    // Remove earlier manual cooks of this cooker. They are over, even if the cooker still belongs to a recipe.
    for (const [sessionId, { deviceId: cookDeviceId, data }] of Object.entries(processes)) {
      const isCurrent = !isStopped(state) && sessionId === String(reported);
      if (cookDeviceId === deviceId && data && !isCurrent) yield* put(actions.removeProcess({ sessionId }));
    }
  }
  if (!starts) return;
  // Remove the earlier cook. A cooker has one cook at a time, so the earlier one ended while the phone received no
  // reports.
  for (const [sessionId, { deviceId: cookDeviceId, type }] of Object.entries(processes)) {
    if (cookDeviceId === deviceId && type !== GUIDED_COOKING)
      yield* put(actions.removeProcess({ sessionId }));
  }
  const modelNumber = yield* select(modelNumberSelector, { deviceId });
  // Store the cooker's report now: the phone may go to the background before the next one.
  const lastReport = getLastReport(device);
  yield* put(actions.startProcess({ ...getProcessData(state, modelNumber, deviceId), lastWord: lastReport }));
}
