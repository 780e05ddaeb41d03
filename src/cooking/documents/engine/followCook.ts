import { isAnyOf } from '@reduxjs/toolkit';
import { delay, put, type SagaGenerator, select, takeEvery, takeLeading } from 'typed-redux-saga';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { HUB_REPORT_MS } from '@/base/catalogue/reportPace';
import { askForCooks } from '@/devices/cooks/commands/askForCooks';
import { settleEnd } from '@/devices/cooks/tracking/settleEnd';
import { tellFate } from '@/devices/cooks/tracking/tellFate';
import { concerning } from '@/state/access/concerning';
import { guarded } from '@/state/access/guarded';
import { modelNumberSelector } from '@/state/device/selectors';
import { StepCook, stepFates } from '@/state/guidedCooking/stepCook';
import { hasOtherCook } from '@/state/guidedCookingV2/heldCooker';
import { type DocumentRecord, isDocumentRecord } from '@/state/guidedCookingV2/record';
import {
  selectCurrentStepNumber,
  selectIsLoading,
  selectIsStepCompleted,
  selectSession,
  selectTotalSteps,
} from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as actions } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';
import { isCalled } from '@/state/process/cookEnd';
import { isCallInDoubt } from '@/state/process/hubCalls';
import { listCooks } from '@/state/process/listCooks';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { ApplianceUpdate, CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { calledStepSelector, isStepOverSelector } from '../status/recipeCook';

const { updateUniqueProcess, removeProcess, notify, cookOver } = processActionCreators;

/** The appliance is free again. A command that is on its way to it is about another cook. */
export function* release(sessionId: string): SagaGenerator<void> {
  const isShown = (yield* select(selectSession))?.id === sessionId;
  if (isShown && !(yield* select(selectIsLoading))) yield* put(actions.cookEnded());
}

/** The appliance cooks for the recipe that is open, also when its answer to the command got lost. */
export function* hold(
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
  return isDocumentRecord(record) && record.deviceId ? record : undefined;
};

/** The food lies there half done: the recipe offers to cook its step again, for the rest of its time. */
function* repeatStep(
  sessionId: string,
  record: DocumentRecord,
  { leftSec }: CookProcess,
): SagaGenerator<void> {
  const { cookStepNumber = 0, stepNumber, linkedDevice } = record;
  const rest: DocumentRecord = { interrupted: leftSec ? { stepNumber: cookStepNumber, leftSec } : undefined };
  yield* put(updateUniqueProcess({ sessionId, process: rest }));
  const open = yield* select(selectSession);
  const isOpen = open?.id === sessionId;
  // A person who has begun the recipe anew, while that still cooked, isn't there yet.
  const isAhead = cookStepNumber > ((isOpen ? open.currentStepNumber : stepNumber) ?? 0);
  if (isOpen && !isAhead) yield* put(actions.repeatStep({ stepNumber: cookStepNumber }));
  else if (!isAhead) {
    const goesOnAt = Math.max(stepNumber ?? 0, linkedDevice?.goesOnAt ?? 0);
    const process: DocumentRecord = {
      stepNumber: cookStepNumber,
      linkedDevice: linkedDevice && { ...linkedDevice, goesOnAt },
    };
    yield* put(updateUniqueProcess({ sessionId, process }));
  }
}

/** Searing is done when it looks right, and still leaves the steps without heat that go on with it. */
const isHeatMissed = ({ stepNumber = 0, cookEndNumber = 0 }: DocumentRecord, { lastWord }: CookProcess) =>
  !!lastWord?.isEndless && stepNumber < cookEndNumber;

/** The recipe goes on from the step at which it is. The last one stays. */
function* passStep(stepNumber: number): SagaGenerator<void> {
  if (stepNumber < (yield* select(selectTotalSteps))) yield* put(actions.advanceToNextStep());
  else if (!(yield* select(selectIsStepCompleted(stepNumber))))
    yield* put(actions.completeStep({ stepNumber }));
}

/** The appliance hasn't a recipe's cook any more, and this became of it. */
function* goOn({ payload }: ReturnType<typeof cookOver>): SagaGenerator<void> {
  const { deviceId, fate, successor, newsUntil } = payload;
  const sessionId = String(payload.sessionId);
  const record = yield* select(uniqueProcessSelector, { processId: sessionId });
  // Somebody may have ended the recipe meanwhile, or cook on.
  if (!isDocumentRecord(record) || !record.guidedId || record.deviceId) return;
  // A person who has taken the cook back on the recipe's page goes on without it.
  if (!record.cookStepNumber || isBroken(record, payload.process)) return;
  const { id, currentStepNumber } = (yield* select(selectSession)) ?? {};
  const isOpen = id === sessionId;
  const isBusy = isOpen && (yield* select(selectIsLoading));
  // A step is on its way to the appliance, and this is about the cook that was ended for it.
  if (isBusy && record.toldDeviceId) return;
  // A hub that has called for the last time has nothing left to do.
  const isDone = stepFates[fate] !== StepCook.EndedEarly || isCalled(payload.process);
  if (isDone && !isHeatMissed(record, payload.process)) {
    const process: DocumentRecord = { cookFate: fate };
    yield* put(updateUniqueProcess({ sessionId, process }));
    // Its key was pressed while the phone slept, which never heard it cook.
    const isCurrent = isOpen && currentStepNumber === record.cookStepNumber;
    if (isCurrent && !isBusy && stepFates[fate] === StepCook.Done) yield* passStep(currentStepNumber);
    return;
  }
  yield* repeatStep(sessionId, record, payload.process);
  const ended: DocumentRecord = { cookFate: stepFates[fate] === StepCook.EndedEarly ? fate : undefined };
  yield* put(updateUniqueProcess({ sessionId, process: ended }));
  yield* tellFate({ fate, way: 'document', deviceId, successor, newsUntil });
}

/** A recipe's cooks have one id, and each run of the oven has its own. */
const isBroken = ({ brokenRunId }: DocumentRecord, { applianceSession }: CookProcess) =>
  !!brokenRunId && brokenRunId === applianceSession?.appliance_session_id;

/** An oven that has broken off its cook shows that for minutes, and can cook the step again meanwhile. */
function* breakOff(sessionId: string, record: DocumentRecord): SagaGenerator<void> {
  // What it reports may be about the cook before.
  if (!record.cookStepNumber || isBroken(record, record) || (yield* select(selectIsLoading))) return;
  yield* release(sessionId);
  yield* repeatStep(sessionId, record, record);
  const brokenRunId = record.applianceSession?.appliance_session_id;
  const settled: DocumentRecord = brokenRunId ? { brokenRunId } : { cookStepNumber: undefined };
  yield* put(updateUniqueProcess({ sessionId, process: settled }));
}

/** What its appliance reports of a recipe's cook. When that is over, the recipe goes on without it. */
function* followCook({ payload }: ReturnType<typeof updateUniqueProcess>): SagaGenerator<void> {
  const { process: report } = payload;
  const sessionId = String(payload.sessionId);
  const record = yield* select(findRecord, payload);
  if (!record) return;
  const isOver = report.inSession === false || ('cookingSessions' in report && !report.cookingSessions);
  if (!isOver) {
    const hasGivenUp = report.applianceSession?.state === ApplianceSessionState.ERROR;
    if (hasGivenUp) yield* breakOff(sessionId, record);
    else if (report.inSession || report.applianceSession) yield* hold(sessionId, record);
    return;
  }
  if (!record.guidedId) {
    // Its recipe has been over before it.
    yield* put(removeProcess({ sessionId }));
    return;
  }
  const nothing = { deviceId: undefined, applianceSession: undefined, cookingSessions: undefined };
  yield* put(updateUniqueProcess({ sessionId, process: nothing }));
  yield* release(sessionId);
}

/**
 * The recipe that is open, when its appliance has taken its command and reports no such cook, nor ever has: the power may go
 * before it can.
 */
function findUnreported(state: RootState, report: ApplianceUpdate): string | undefined {
  const { id = '', connectedDevice } = selectSession(state) ?? {};
  const isTaken = connectedDevice?.cookingStatus === 'cooking' && !selectIsLoading(state);
  if (!isTaken || connectedDevice.deviceId !== report.deviceId) return undefined;
  const isReported = !!uniqueProcessSelector(state, { processId: id })?.deviceId;
  return !isReported && listCooks(report)?.includes(id) === false ? id : undefined;
}

function* loseUnreported({ payload }: ReturnType<typeof notify>): SagaGenerator<void> {
  const { deviceId } = payload;
  // An old report may come late.
  const cooks = yield* askForCooks(deviceId);
  const sessionId = yield* select(findUnreported, payload);
  if (!sessionId || !cooks || cooks.includes(sessionId)) return;
  const record = yield* select(uniqueProcessSelector, { processId: sessionId });
  const model_number = yield* select(modelNumberSelector, { deviceId });
  yield* release(sessionId);
  // What the record still knows is about a cook before.
  const heard = { state_notification: undefined, lastWord: undefined, timestamp: undefined };
  yield* settleEnd({ sessionId, process: { ...record, ...heard, deviceId, model_number } });
}

/** Until the appliance has taken the command, reports may be about the cook before. */
function isCookingForStep(state: RootState): boolean {
  const { deviceId, hasSentCookCommand, cookingStatus } = selectSession(state)?.connectedDevice ?? {};
  return !!deviceId && !!hasSentCookCommand && cookingStatus === 'cooking';
}

/** What the appliance was told for a step takes the recipe no further than to the next one. */
function* advance(): SagaGenerator<void> {
  const { id: sessionId = '', currentStepNumber, connectedDevice } = (yield* select(selectSession)) ?? {};
  const deviceId = connectedDevice?.deviceId;
  if (!deviceId || !currentStepNumber) return;
  const record = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!isDocumentRecord(record) || record.deviceId !== deviceId) return;
  // It has still to stop what it cooks for a step before.
  if (record.cookStepNumber !== currentStepNumber) return;
  if (yield* select(hasOtherCook, { deviceId, sessionId })) return;
  if (yield* select(isStepOverSelector)) yield* passStep(currentStepNumber);
}

/** A person who puts the phone away before the hub calls has pressed nothing since. */
function* goToCalledFood(): SagaGenerator<void> {
  const { id } = (yield* select(selectSession)) ?? {};
  if (isCallInDoubt((yield* select(uniqueProcessSelector, { processId: id })) ?? {}))
    yield* delay(HUB_REPORT_MS);
  const stepNumber = (yield* select(calledStepSelector)) ?? 0;
  while ((yield* select(selectCurrentStepNumber)) < stepNumber) yield* put(actions.advanceToNextStep());
}

export function* followCookSaga() {
  yield* takeEvery(
    concerning(updateUniqueProcess.match, (state, payload) => !!findRecord(state, payload)),
    guarded('GuidedCookingV2: Error following a cook', followCook),
  );
  yield* takeEvery(cookOver, guarded('GuidedCookingV2: Error going on', goOn));
  yield* takeLeading(
    concerning(notify.match, (state, report) => !!findUnreported(state, report)),
    guarded('GuidedCookingV2: Error losing a cook', loseUnreported),
  );
  yield* takeLeading(
    concerning(updateUniqueProcess.match, (state) => calledStepSelector(state) !== undefined),
    guarded('GuidedCookingV2: Error going to called food', goToCalledFood),
  );
  // What comes while a step is moved on must not move on the next one, too.
  yield* takeLeading(
    concerning(isAnyOf(updateUniqueProcess, notify, actions.updateDeviceCookingStatus), isCookingForStep),
    guarded('GuidedCookingV2: Error advancing to next step', advance),
  );
}
