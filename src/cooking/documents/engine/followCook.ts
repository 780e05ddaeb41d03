import { isAnyOf } from '@reduxjs/toolkit';
import { delay, put, type SagaGenerator, select, takeEvery, takeLeading } from 'typed-redux-saga';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { HUB_REPORT_INTERVAL_MS } from '@/base/catalogue/reportIntervals';
import { requestCookIds } from '@/devices/cooks/commands/requestCookIds';
import { announceCookEnd } from '@/devices/cooks/tracking/announceCookEnd';
import { showCookOutcome } from '@/devices/cooks/tracking/showCookOutcome';
import { matchReports } from '@/state/access/matchReports';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { modelNumberSelector } from '@/state/device/selectors';
import { StepCookState, stepStateByOutcome } from '@/state/guidedCooking/stepCookState';
import { type DocumentCook, isDocumentCook } from '@/state/guidedCookingV2/record';
import { hasOtherCook } from '@/state/guidedCookingV2/reservedCooker';
import {
  selectCurrentStepNumber,
  selectIsLoading,
  selectIsStepCompleted,
  selectSession,
  selectTotalSteps,
} from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as actions } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';
import { hasRemovalAlertFired } from '@/state/process/cookEnd';
import { isLastAlertDoubtful } from '@/state/process/hubAlerts';
import { listReportedCookIds } from '@/state/process/listReportedCookIds';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess, DecodedApplianceReport } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { alertedRemovalStepSelector, canAdvanceSelector } from '../status/recipeCook';

const { updateUniqueProcess, removeProcess, notify, reportCookEnded } = processActionCreators;

/**
 * Marks the linked appliance as free. Does nothing while a command is being sent, since the command starts the next
 * cook.
 */
export function* release(sessionId: string): SagaGenerator<void> {
  const isShown = (yield* select(selectSession))?.id === sessionId;
  if (isShown && !(yield* select(selectIsLoading))) yield* put(actions.cookEnded());
}

/**
 * Marks the linked appliance as cooking for the open recipe. Needed if the appliance's answer to the start command was
 * lost.
 */
export function* markApplianceCooking(
  sessionId: string,
  { deviceId, probe_address, cookingSessions }: CookProcess,
): SagaGenerator<void> {
  const { id, connectedDevice: linked } = (yield* select(selectSession)) ?? {};
  if (id !== sessionId || linked?.cookingStatus !== 'idle' || linked.deviceId !== deviceId) return;
  if (yield* select(selectIsLoading)) return;
  if (probe_address || cookingSessions?.[0]?.settings?.probe) yield* put(actions.setIsProbeCooking(true));
  yield* put(actions.updateDeviceCookingStatus({ status: 'cooking' }));
}

const findRecord = (state: RootState, { sessionId }: { sessionId: unknown }) => {
  const record = uniqueProcessSelector(state, { processId: String(sessionId) });
  return isDocumentCook(record) && record.deviceId ? record : undefined;
};

/** Sends the recipe back to the step whose cook was interrupted, to cook it for the remaining time. */
function* repeatStep(sessionId: string, record: DocumentCook, { leftSec }: CookProcess): SagaGenerator<void> {
  const { cookStepNumber = 0, stepNumber, linkedDevice } = record;
  const rest: DocumentCook = { interrupted: leftSec ? { stepNumber: cookStepNumber, leftSec } : undefined };
  yield* put(updateUniqueProcess({ sessionId, process: rest }));
  const open = yield* select(selectSession);
  const isOpen = open?.id === sessionId;
  // Whether the cook's step is still ahead, because the user has restarted the recipe during the cook. The recipe then
  // stays where it is.
  const isAhead = cookStepNumber > ((isOpen ? open.currentStepNumber : stepNumber) ?? 0);
  if (isOpen && !isAhead) yield* put(actions.repeatStep({ stepNumber: cookStepNumber }));
  else if (!isAhead) {
    const goesOnAt = Math.max(stepNumber ?? 0, linkedDevice?.goesOnAt ?? 0);
    const process: DocumentCook = {
      stepNumber: cookStepNumber,
      linkedDevice: linkedDevice && { ...linkedDevice, goesOnAt },
    };
    yield* put(updateUniqueProcess({ sessionId, process }));
  }
}

/**
 * Whether later steps still need the heat of a cook that has ended. Only possible for cooks without an automatic end,
 * such as searing.
 */
const isHeatStillNeeded = ({ stepNumber = 0, cookEndNumber = 0 }: DocumentCook, { lastWord }: CookProcess) =>
  !!lastWord?.isEndless && stepNumber < cookEndNumber;

/** Advances the recipe from a step. The last step is completed instead, and stays open. */
function* advanceFromStep(stepNumber: number): SagaGenerator<void> {
  if (stepNumber < (yield* select(selectTotalSteps))) yield* put(actions.advanceToNextStep());
  else if (!(yield* select(selectIsStepCompleted(stepNumber))))
    yield* put(actions.completeStep({ stepNumber }));
}

/**
 * Continues a recipe after its cook has ended: depending on the outcome, the recipe advances or offers the step again.
 */
function* continueAfterCook({ payload }: ReturnType<typeof reportCookEnded>): SagaGenerator<void> {
  const { deviceId, outcome, successor, newsUntil } = payload;
  const sessionId = String(payload.sessionId);
  const record = yield* select(uniqueProcessSelector, { processId: sessionId });
  // Nothing to do if the recipe has ended, or if its appliance is cooking again.
  if (!isDocumentCook(record) || !record.guidedId || record.deviceId) return;
  // Nothing to do if the user cancelled the cook on the recipe's page, or if the oven's abort was already handled.
  if (!record.cookStepNumber || isAbortHandled(record, payload.process)) return;
  const { id, currentStepNumber } = (yield* select(selectSession)) ?? {};
  const isOpen = id === sessionId;
  const isBusy = isOpen && (yield* select(selectIsLoading));
  // Nothing to do if the app has ended this cook itself, to send a new one.
  if (isBusy && record.toldDeviceId) return;
  // Whether the cook is done. A hub's cook also counts as done if the hub has sent its last temperature alert.
  const isDone =
    stepStateByOutcome[outcome] !== StepCookState.EndedEarly || hasRemovalAlertFired(payload.process);
  if (isDone && !isHeatStillNeeded(record, payload.process)) {
    const process: DocumentCook = { cookFate: outcome };
    yield* put(updateUniqueProcess({ sessionId, process }));
    // Advance the recipe now if it is still at the cook's step. The whole cook may have passed while the phone was
    // asleep.
    const isCurrent = isOpen && currentStepNumber === record.cookStepNumber;
    if (isCurrent && !isBusy && stepStateByOutcome[outcome] === StepCookState.Done)
      yield* advanceFromStep(currentStepNumber);
    return;
  }
  yield* repeatStep(sessionId, record, payload.process);
  const ended: DocumentCook = {
    cookFate: stepStateByOutcome[outcome] === StepCookState.EndedEarly ? outcome : undefined,
  };
  yield* put(updateUniqueProcess({ sessionId, process: ended }));
  yield* showCookOutcome({ outcome, startedFrom: 'document', deviceId, successor, newsUntil });
}

/**
 * Whether the recipe has already handled the abort of the oven's current cook. The cooks of a recipe share their
 * session id, so compare the id that the oven gives to each cook.
 */
const isAbortHandled = ({ brokenRunId }: DocumentCook, { applianceSession }: CookProcess) =>
  !!brokenRunId && brokenRunId === applianceSession?.appliance_session_id;

/**
 * Offers a step again after the oven has aborted its cook. The oven reports the abort for minutes, but accepts a new
 * cook.
 */
function* handleAbortedCook(sessionId: string, record: DocumentCook): SagaGenerator<void> {
  // Ignore reports that may be about an earlier cook.
  if (!record.cookStepNumber || isAbortHandled(record, record) || (yield* select(selectIsLoading))) return;
  yield* release(sessionId);
  yield* repeatStep(sessionId, record, record);
  const brokenRunId = record.applianceSession?.appliance_session_id;
  const recordUpdate: DocumentCook = brokenRunId ? { brokenRunId } : { cookStepNumber: undefined };
  yield* put(updateUniqueProcess({ sessionId, process: recordUpdate }));
}

/**
 * Handles an appliance's report about a recipe's cook. When the cook is over, the appliance is free for the next one.
 */
function* followCook({ payload }: ReturnType<typeof updateUniqueProcess>): SagaGenerator<void> {
  const { process: report } = payload;
  const sessionId = String(payload.sessionId);
  const record = yield* select(findRecord, payload);
  if (!record) return;
  const isOver = report.inSession === false || ('cookingSessions' in report && !report.cookingSessions);
  if (!isOver) {
    const hasAborted = report.applianceSession?.state === ApplianceSessionState.ERROR;
    if (hasAborted) yield* handleAbortedCook(sessionId, record);
    else if (report.inSession || report.applianceSession) yield* markApplianceCooking(sessionId, record);
    return;
  }
  if (!record.guidedId) {
    // Remove the record of a recipe that ended before its cook.
    yield* put(removeProcess({ sessionId }));
    return;
  }
  const clearedValues = { deviceId: undefined, applianceSession: undefined, cookingSessions: undefined };
  yield* put(updateUniqueProcess({ sessionId, process: clearedValues }));
  yield* release(sessionId);
}

/**
 * Returns the session id of the open recipe if its appliance has accepted a cook, but has never reported it. The
 * appliance may have lost power before its first report.
 */
function findUnreportedCook(state: RootState, report: DecodedApplianceReport): string | undefined {
  const { id = '', connectedDevice } = selectSession(state) ?? {};
  const isCookAccepted = connectedDevice?.cookingStatus === 'cooking' && !selectIsLoading(state);
  if (!isCookAccepted || connectedDevice.deviceId !== report.deviceId) return undefined;
  const isReported = !!uniqueProcessSelector(state, { processId: id })?.deviceId;
  return !isReported && listReportedCookIds(report)?.includes(id) === false ? id : undefined;
}

function* endUnreportedCook({ payload }: ReturnType<typeof notify>): SagaGenerator<void> {
  const { deviceId } = payload;
  // Ask the appliance again, since the report may be an old one that arrived late.
  const cooks = yield* requestCookIds(deviceId);
  const sessionId = yield* select(findUnreportedCook, payload);
  if (!sessionId || !cooks || cooks.includes(sessionId)) return;
  const record = yield* select(uniqueProcessSelector, { processId: sessionId });
  const model_number = yield* select(modelNumberSelector, { deviceId });
  yield* release(sessionId);
  // Clear these values of the record, which are about an earlier cook.
  const clearedValues = { state_notification: undefined, lastWord: undefined, timestamp: undefined };
  yield* announceCookEnd({ sessionId, process: { ...record, ...clearedValues, deviceId, model_number } });
}

/** Whether the appliance has accepted the step's cook. Before that, reports may be about an earlier cook. */
function isCookingForStep(state: RootState): boolean {
  const { deviceId, hasSentCookCommand, cookingStatus } = selectSession(state)?.connectedDevice ?? {};
  return !!deviceId && !!hasSentCookCommand && cookingStatus === 'cooking';
}

/** Advances the recipe by one step if the appliance's cook for the current step allows it. */
function* advance(): SagaGenerator<void> {
  const { id: sessionId = '', currentStepNumber, connectedDevice } = (yield* select(selectSession)) ?? {};
  const deviceId = connectedDevice?.deviceId;
  if (!deviceId || !currentStepNumber) return;
  const record = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!isDocumentCook(record) || record.deviceId !== deviceId) return;
  // Don't advance while the appliance is still cooking for another step.
  if (record.cookStepNumber !== currentStepNumber) return;
  if (yield* select(hasOtherCook, { deviceId, sessionId })) return;
  if (yield* select(canAdvanceSelector)) yield* advanceFromStep(currentStepNumber);
}

/**
 * After the hub's alert, advances the recipe to the step where the food comes off the heat. The user may not have
 * confirmed all steps before it.
 */
function* goToRemovalStep(): SagaGenerator<void> {
  const { id } = (yield* select(selectSession)) ?? {};
  if (isLastAlertDoubtful((yield* select(uniqueProcessSelector, { processId: id })) ?? {}))
    yield* delay(HUB_REPORT_INTERVAL_MS);
  const stepNumber = (yield* select(alertedRemovalStepSelector)) ?? 0;
  while ((yield* select(selectCurrentStepNumber)) < stepNumber) yield* put(actions.advanceToNextStep());
}

export function* followCookSaga() {
  yield* takeEvery(
    matchReports(updateUniqueProcess.match, (state, payload) => !!findRecord(state, payload)),
    withErrorLogging('GuidedCookingV2: Error following a cook', followCook),
  );
  yield* takeEvery(reportCookEnded, withErrorLogging('GuidedCookingV2: Error going on', continueAfterCook));
  yield* takeLeading(
    matchReports(notify.match, (state, report) => !!findUnreportedCook(state, report)),
    withErrorLogging('GuidedCookingV2: Error losing a cook', endUnreportedCook),
  );
  yield* takeLeading(
    matchReports(updateUniqueProcess.match, (state) => alertedRemovalStepSelector(state) !== undefined),
    withErrorLogging('GuidedCookingV2: Error going to called food', goToRemovalStep),
  );
  // Ignore reports while the recipe is advancing. Otherwise they could advance it twice.
  yield* takeLeading(
    matchReports(isAnyOf(updateUniqueProcess, notify, actions.updateDeviceCookingStatus), isCookingForStep),
    withErrorLogging('GuidedCookingV2: Error advancing to next step', advance),
  );
}
