import { call, join, put, race, type SagaGenerator, select, take, takeEvery } from 'typed-redux-saga';
import { SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { APP_ERROR, AppError, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { getDeviceAdapter, withTime } from '@/cooking/documents/appliances/deviceAdapters';
import { readOvenProbe, readProbeCook } from '@/cooking/documents/appliances/probeCook';
import { isProbeTarget, readTargets } from '@/cooking/documents/appliances/targets';
import { runCommand } from '@/devices/cooks/commands/sessionCommands';
import { endLate, isRefusal, startAndWait } from '@/devices/cooks/commands/startAndWait';
import { CookingSessionCommand } from '@/devices/protocol/actions';
import { hearCooker } from '@/devices/protocol/hearCooker';
import { spawnForPerson } from '@/state/auth/spawnForPerson';
import { deviceCategoryIdSelector } from '@/state/device/selectors';
import { getDeviceCategory } from '@/state/guidedCookingV2/categories';
import type { FlattenedStep, ProbeParameters } from '@/state/guidedCookingV2/document';
import { hasOtherCook } from '@/state/guidedCookingV2/heldCooker';
import { type DocumentRecord, isDocumentRecord } from '@/state/guidedCookingV2/record';
import {
  selectConnectedDevice,
  selectCurrentStep,
  selectFlattenedSteps,
  selectIsLoading,
  selectSelectedProbe,
  selectSession,
  selectViewedStep,
} from '@/state/guidedCookingV2/selectors';
import { findCookEnd, START_COOK } from '@/state/guidedCookingV2/sessionEnd';
import { guidedCookingV2Actions as actions } from '@/state/guidedCookingV2/slice';
import type { ProbeSettings } from '@/state/guidedCookingV2/types';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { selectIsLeftOver } from '../session/actionButton';
import { restRuleSelector } from '../status/recipeCook';
import { hold, release } from './followCook';

interface Cook {
  deviceId: string;
  /** The recipe's own, by which the appliance reports the cook. */
  sessionId: string;
  data: Record<string, unknown>;
}

const ways = [actions.cancelCook, actions.endSession, actions.startSession, actions.connectDevice];

/** What becomes of the appliance's cook is none of the step's business. */
function* forgetStep(sessionId: string): SagaGenerator<void> {
  const process: DocumentRecord = { cookStepNumber: undefined };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
}

/** An oven holds on to a cook that is done, whose reports would pass for those of the next one. */
function* endDone({ deviceId, sessionId }: Cook): SagaGenerator<void> {
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (process?.applianceSession?.state !== ApplianceSessionState.DONE || !isDocumentRecord(process)) return;
  // Until it has put that away it isn't told to begin, and the phone may close the app meanwhile.
  yield* forgetStep(sessionId);
  yield* runCommand({ deviceId }, CookingSessionCommand.cancelCook, { sessionId, isFinished: true });
  const { cookStepNumber } = process;
  const begun: DocumentRecord = { applianceSession: undefined, cookingSessions: undefined, cookStepNumber };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process: begun }));
}

function* startAnew(cook: Cook): SagaGenerator<unknown> {
  try {
    yield* endDone(cook);
  } catch (error) {
    // Also silence: what the oven reports is still the old cook.
    return new AppError({ ...getPromiseError(error), code: APP_ERROR.REQUEST_FAILED });
  }
  return yield* startAndWait(cook);
}

/** Gives whether the appliance cooks. Throws what it has against that. */
function* start(cook: Cook): SagaGenerator<boolean> {
  yield* put(actions.setLoading(true));
  const task = yield* spawnForPerson(startAnew, cook);
  try {
    const { outcome } = yield* race({
      outcome: call(function* () {
        return { error: yield* join(task) };
      }),
      isUnwanted: take(ways),
    });
    if (!outcome) {
      yield* spawnForPerson(function* () {
        yield* endLate(cook, yield* join(task));
      });
      return false;
    }
    if (outcome.error) throw outcome.error;
    yield* put(actions.updateDeviceCookingStatus({ status: 'cooking' }));
    return true;
  } finally {
    yield* put(actions.setLoading(false));
  }
}

/** Whom a command is about. */
function* readTarget() {
  const { deviceId } = (yield* select(selectConnectedDevice)) ?? {};
  if (!deviceId) throw new Error('No device connected');
  const { id: sessionId } = (yield* select(selectSession)) ?? {};
  if (!sessionId) throw new Error('No session ID');
  return { deviceId, sessionId, category: yield* select(deviceCategoryIdSelector, { deviceId }) };
}

/** A hub's cook by the chosen probe. */
function* startProbe(parameters: ProbeParameters | undefined, targets: ProbeSettings) {
  const { category, ...target } = yield* readTarget();
  const probe = yield* select(selectSelectedProbe);
  if (!probe) throw new Error('No probe selected');
  if (!parameters || !isProbeTarget(targets.targetTempF)) throw new Error('No probe parameters');
  if (category !== SMART_THERMOMETER_CATEGORY) throw new Error('No device connected');
  const data = readProbeCook({
    probeAddress: probe.address,
    targetTemp: targets.targetTempF,
    removeTemp: targets.removeTempF,
    restTime: parameters.rest_time,
    cookingStateNotifications: parameters.cooking_state_notifications,
  });
  const isCooking = yield* start({ ...target, data });
  if (!isCooking) return false;
  yield* put(actions.setIsProbeCooking(true));
  yield* put(actions.setProbeSettings({ ...targets, doneness: parameters.doneness }));
  return true;
}

/** A cook that something has interrupted goes on for the rest of its time. */
function* shorten(sessionId: string, { step_number }: FlattenedStep, cook: Record<string, unknown>) {
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  const { stepNumber, leftSec = 0 } = (isDocumentRecord(process) && process.interrupted) || {};
  const methods = cook.cooking_methods as { cooking_time?: number }[] | undefined;
  if (!methods || stepNumber !== step_number) return cook;
  const rest = methods.map(({ cooking_time: time, ...method }) =>
    time === undefined ? method : { ...method, cooking_time: leftSec },
  );
  return { ...cook, cooking_methods: rest };
}

function* startAppliance(step: FlattenedStep, cookingTime: number | undefined) {
  const { appliance_instruction: instruction, probe_instruction } = step;
  const { category, ...target } = yield* readTarget();
  if (!instruction) throw new Error('No appliance instruction');
  const wanted = getDeviceCategory(instruction.device_category);
  if (!wanted) throw new Error(`Unknown device category ${instruction.device_category}`);
  const adapter = getDeviceAdapter(wanted);
  if (!adapter) throw new Error(`No adapter for category ${wanted}`);
  // A recipe may go from one appliance to another.
  if (category !== wanted) throw new Error('No device connected');
  const probe = readOvenProbe(step, (yield* select(selectSelectedProbe))?.address);
  if (probe) {
    const { targetTempF, removeTempF } = probe;
    const { doneness } = probe_instruction?.parameters ?? {};
    yield* put(actions.setProbeSettings({ targetTempF, removeTempF, doneness }));
  }
  const cook = adapter(withTime(instruction, cookingTime), target.sessionId, probe);
  // Somebody has just said how long.
  const data = cookingTime ? cook : yield* shorten(target.sessionId, step, cook);
  const isCooking = yield* start({ ...target, data });
  // The oven may have gone by a probe for the step before.
  if (isCooking) yield* put(actions.setIsProbeCooking(!!probe));
}

/** The appliance may forget what it cooks, and then the recipe has to know for which step that was. */
function* noteStep(sessionId: string, step: FlattenedStep): SagaGenerator<void> {
  const cookEndNumber = findCookEnd(step, yield* select(selectFlattenedSteps));
  const process: DocumentRecord = { cookStepNumber: step.step_number, cookEndNumber, cookFate: undefined };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
}

function* end(cook: Pick<Cook, 'deviceId' | 'sessionId'>): SagaGenerator<void> {
  const { deviceId, sessionId } = cook;
  // Its answer may get lost, and then the cook wasn't interrupted.
  yield* forgetStep(sessionId);
  yield* runCommand({ deviceId }, CookingSessionCommand.cancelCook, { sessionId });
}

/** Appliances take one cook at a time, and this one didn't stop when the recipe went on. */
function* endLeftOver(): SagaGenerator<void> {
  yield* put(actions.setLoading(true));
  yield* end(yield* readTarget());
}

function* sendCookCommand({ payload }: ReturnType<typeof actions.sendCookCommand>): SagaGenerator<void> {
  const { sessionId } = yield* readTarget();
  const step = yield* select(selectCurrentStep);
  if (!step) throw new Error('Step not found');
  if (yield* select(selectIsLeftOver)) yield* endLeftOver();
  yield* noteStep(sessionId, step);
  const { instruction_type, parameters } = step.probe_instruction ?? {};
  const isProbeStep = instruction_type === START_COOK && !step.appliance_instruction;
  if (!isProbeStep || !(yield* select(selectSelectedProbe))) {
    yield* startAppliance(step, payload?.cookingTime);
    return;
  }
  const isCooking = yield* startProbe(parameters, readTargets(parameters));
  // The hub doesn't wait for anybody, so the step is done.
  const isCurrent = (yield* select(selectCurrentStep)) === step;
  if (isCooking && isCurrent) yield* put(actions.advanceToNextStep());
}

/** Of the step on screen, which stays. */
function* startProbeCook(): SagaGenerator<void> {
  const { sessionId } = yield* readTarget();
  const step = yield* select(selectViewedStep);
  const instruction = step?.probe_instruction;
  if (!instruction) throw new Error('No probe instruction');
  if (instruction.instruction_type !== START_COOK) throw new Error('Not a START_COOK probe instruction');
  yield* noteStep(sessionId, step);
  const { parameters } = instruction;
  const { targetTempF, removeTempF } = readTargets(parameters);
  const { target_temp = targetTempF, remove_temp = removeTempF } = parameters ?? {};
  yield* startProbe(parameters, { targetTempF: target_temp, removeTempF: remove_temp });
}

/** What the appliance cooks for somebody else goes on. */
function* cancelCook(): SagaGenerator<void> {
  const { deviceId, sessionId } = yield* readTarget();
  // The button is busy from here on: a cook that is begun meanwhile would be ended, too.
  yield* put(actions.setLoading(true));
  try {
    yield* hearCooker(deviceId);
  } finally {
    yield* put(actions.setLoading(false));
  }
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  const isCooking = (yield* select(selectConnectedDevice))?.cookingStatus !== 'idle';
  const isOther = yield* select(hasOtherCook, { deviceId, sessionId });
  if (!isOther && (isCooking || process?.deviceId)) yield* end({ deviceId, sessionId });
  yield* release(sessionId);
  yield* put(actions.setProbeSettings({ targetTempF: 0, removeTempF: 0 }));
}

/** An oven goes on by itself when its door is closed, but the food may have been in there before. */
function* confirmFood(): SagaGenerator<void> {
  const { deviceId, sessionId } = yield* readTarget();
  const alertId = yield* select(restRuleSelector);
  yield* put(actions.setLoading(true));
  try {
    yield* runCommand({ deviceId }, CookingSessionCommand.ackCookAlert, { sessionId, alertId });
  } finally {
    yield* put(actions.setLoading(false));
  }
}

const steer = (action: typeof CookingSessionCommand.pauseCook | typeof CookingSessionCommand.resumeCook) =>
  function* (): SagaGenerator<void> {
    const { deviceId, sessionId } = yield* readTarget();
    yield* hearCooker(deviceId);
    if (yield* select(hasOtherCook, { deviceId, sessionId })) return;
    yield* runCommand({ deviceId }, action, { sessionId });
  };

/** Says what went wrong, as long as the recipe is there. */
const told = <Action>(
  worker: (action: Action) => SagaGenerator<void>,
  otherwise = 'Failed to send command',
) =>
  function* (action: Action): SagaGenerator<void> {
    const session = (yield* select(selectSession))?.id;
    yield* put(actions.clearError());
    try {
      yield* worker(action);
    } catch (error) {
      workerLog.error('GuidedCookingV2: A command failed', error);
      if ((yield* select(selectSession))?.id === session) {
        const { message } = error as Partial<Error>;
        yield* put(actions.setError(message || otherwise));
      }
    }
  };

/** An appliance that wouldn't stop for the step was never sent it, and cooks on for one before. */
function* keepLeftOver(): SagaGenerator<void> {
  const { id: sessionId = '' } = (yield* select(selectSession)) ?? {};
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (isDocumentRecord(process) && !process.cookStepNumber) yield* hold(sessionId, process);
}

/** One at a time: the second half of a double press is no second cook. */
const starting = <Action>(worker: (action: Action) => SagaGenerator<void>, otherwise?: string) =>
  told(function* (action: Action) {
    if (yield* select(selectIsLoading)) return;
    try {
      yield* worker(action);
    } catch (error) {
      // What was to follow the end of the cook before won't.
      yield* put(actions.setLoading(false));
      if (isRefusal(error)) yield* put(actions.cookEnded());
      yield* keepLeftOver();
      throw error;
    }
  }, otherwise);

/** Tells appliances what to do for the recipe that is open. */
export function* documentCookSaga() {
  yield* takeEvery(actions.sendCookCommand, starting(sendCookCommand));
  yield* takeEvery(actions.startProbeCook, starting(startProbeCook, 'Failed to start probe cook'));
  yield* takeEvery(actions.cancelCook, told(cancelCook, 'Failed to cancel cook'));
  yield* takeEvery(actions.confirmFood, told(confirmFood));
  yield* takeEvery(actions.pauseCooker, told(steer(CookingSessionCommand.pauseCook)));
  yield* takeEvery(actions.resumeCooker, told(steer(CookingSessionCommand.resumeCook)));
}
