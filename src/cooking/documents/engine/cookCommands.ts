import { call, join, put, race, type SagaGenerator, select, take, takeEvery } from 'typed-redux-saga';
import { SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { APP_ERROR, AppError, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { getDeviceAdapter, withCookingTime } from '@/cooking/documents/appliances/deviceAdapters';
import { buildOvenProbe, buildProbeCook } from '@/cooking/documents/appliances/probeCook';
import { isValidProbeTarget, readTargetTemps } from '@/cooking/documents/appliances/targets';
import { runCommand } from '@/devices/cooks/commands/sessionCommands';
import { endUnwantedCook, isRefusal, startRecipeCook } from '@/devices/cooks/commands/startRecipeCook';
import { CookingSessionCommand } from '@/devices/protocol/actions';
import { awaitCookerReport } from '@/devices/protocol/awaitCookerReport';
import { spawnUntilSignOut } from '@/state/auth/spawnUntilSignOut';
import { deviceCategoryIdSelector } from '@/state/device/selectors';
import { getDeviceCategory } from '@/state/guidedCookingV2/categories';
import type { FlattenedStep, ProbeParameters } from '@/state/guidedCookingV2/document';
import { type DocumentCook, isDocumentCook } from '@/state/guidedCookingV2/record';
import { hasOtherCook } from '@/state/guidedCookingV2/reservedCooker';
import {
  selectConnectedDevice,
  selectCurrentStep,
  selectFlattenedSteps,
  selectIsLoading,
  selectSelectedProbe,
  selectSession,
  selectViewedStep,
} from '@/state/guidedCookingV2/selectors';
import { findCookEndStepNumber, START_COOK } from '@/state/guidedCookingV2/sessionEnd';
import { guidedCookingV2Actions as actions } from '@/state/guidedCookingV2/slice';
import type { ProbeCookSettings } from '@/state/guidedCookingV2/types';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { selectIsEarlierCookRunning } from '../session/actionButton';
import { restAlertRuleIdSelector } from '../status/recipeCook';
import { markApplianceCooking, release } from './followCook';

interface Cook {
  deviceId: string;
  /** Id of the recipe's session. The appliance reports the cook with this id. */
  sessionId: string;
  data: Record<string, unknown>;
}

const startCancelingActions = [
  actions.cancelCook,
  actions.endSession,
  actions.startSession,
  actions.connectDevice,
];

/** Detaches the appliance's cook from its step. The recipe then ignores how the cook ends. */
function* clearCookStep(sessionId: string): SagaGenerator<void> {
  const process: DocumentCook = { cookStepNumber: undefined };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
}

/**
 * Dismisses a finished cook from the oven before the next one is sent. Otherwise the oven's reports about the finished
 * cook would be taken for reports about the next one.
 */
function* dismissFinishedCook({ deviceId, sessionId }: Cook): SagaGenerator<void> {
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (process?.applianceSession?.state !== ApplianceSessionState.DONE || !isDocumentCook(process)) return;
  // Don't count the step as sent until the oven has confirmed that its finished cook is dismissed. If the app is closed
  // before that, the step's own cook was never sent.
  yield* clearCookStep(sessionId);
  yield* runCommand({ deviceId }, CookingSessionCommand.cancelCook, { sessionId, isFinished: true });
  const { cookStepNumber } = process;
  const clearedRecord: DocumentCook = {
    applianceSession: undefined,
    cookingSessions: undefined,
    cookStepNumber,
  };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process: clearedRecord }));
}

function* restartCook(cook: Cook): SagaGenerator<unknown> {
  try {
    yield* dismissFinishedCook(cook);
  } catch (error) {
    // Return every error as a refusal, even a timeout: the next cook wasn't sent, and the oven still reports the
    // finished one.
    return new AppError({ ...getPromiseError(error), code: APP_ERROR.REQUEST_FAILED });
  }
  return yield* startRecipeCook(cook);
}

/**
 * Starts a cook and returns whether the appliance has accepted it. Returns false if the user has cancelled the start.
 * Throws if the appliance refuses or doesn't answer.
 */
function* start(cook: Cook): SagaGenerator<boolean> {
  yield* put(actions.setLoading(true));
  const task = yield* spawnUntilSignOut(restartCook, cook);
  try {
    const { outcome } = yield* race({
      outcome: call(function* () {
        return { error: yield* join(task) };
      }),
      isUnwanted: take(startCancelingActions),
    });
    if (!outcome) {
      yield* spawnUntilSignOut(function* () {
        yield* endUnwantedCook(cook, yield* join(task));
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

/** Returns the linked appliance and the recipe's session. Throws if one of them is missing. */
function* readTarget() {
  const { deviceId } = (yield* select(selectConnectedDevice)) ?? {};
  if (!deviceId) throw new Error('No device connected');
  const { id: sessionId } = (yield* select(selectSession)) ?? {};
  if (!sessionId) throw new Error('No session ID');
  return { deviceId, sessionId, category: yield* select(deviceCategoryIdSelector, { deviceId }) };
}

/** Starts a hub's cook with the chosen probe. Returns whether the hub has accepted it. */
function* startProbe(parameters: ProbeParameters | undefined, targets: ProbeCookSettings) {
  const { category, ...target } = yield* readTarget();
  const probe = yield* select(selectSelectedProbe);
  if (!probe) throw new Error('No probe selected');
  if (!parameters || !isValidProbeTarget(targets.targetTempF)) throw new Error('No probe parameters');
  if (category !== SMART_THERMOMETER_CATEGORY) throw new Error('No device connected');
  const data = buildProbeCook({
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

/**
 * Returns `cook`. If the step's last cook was interrupted, the cooking time is replaced with the time that was left.
 */
function* withRemainingTime(
  sessionId: string,
  { step_number }: FlattenedStep,
  cook: Record<string, unknown>,
) {
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  const { stepNumber, leftSec = 0 } = (isDocumentCook(process) && process.interrupted) || {};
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
  const requiredCategory = getDeviceCategory(instruction.device_category);
  if (!requiredCategory) throw new Error(`Unknown device category ${instruction.device_category}`);
  const adapter = getDeviceAdapter(requiredCategory);
  if (!adapter) throw new Error(`No adapter for category ${requiredCategory}`);
  // Throw if the linked appliance can't cook this step. It may still be linked from an earlier step.
  if (category !== requiredCategory) throw new Error('No device connected');
  const probe = buildOvenProbe(step, (yield* select(selectSelectedProbe))?.address);
  if (probe) {
    const { targetTempF, removeTempF } = probe;
    const { doneness } = probe_instruction?.parameters ?? {};
    yield* put(actions.setProbeSettings({ targetTempF, removeTempF, doneness }));
  }
  const cook = adapter(withCookingTime(instruction, cookingTime), target.sessionId, probe);
  // A time that the user has just chosen takes precedence over the remaining time of an interrupted cook.
  const data = cookingTime ? cook : yield* withRemainingTime(target.sessionId, step, cook);
  const isCooking = yield* start({ ...target, data });
  // Set this for a cook without a probe, too: the previous step may have cooked with one.
  if (isCooking) yield* put(actions.setIsProbeCooking(!!probe));
}

/** Stores which step the appliance cooks. If the appliance loses the cook, the recipe returns to this step. */
function* storeCookStep(sessionId: string, step: FlattenedStep): SagaGenerator<void> {
  const cookEndNumber = findCookEndStepNumber(step, yield* select(selectFlattenedSteps));
  const process: DocumentCook = { cookStepNumber: step.step_number, cookEndNumber, cookFate: undefined };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
}

function* end(cook: Pick<Cook, 'deviceId' | 'sessionId'>): SagaGenerator<void> {
  const { deviceId, sessionId } = cook;
  // Detach the cook from its step before the command is sent. Otherwise the cook would count as interrupted if the
  // appliance's answer is lost.
  yield* clearCookStep(sessionId);
  yield* runCommand({ deviceId }, CookingSessionCommand.cancelCook, { sessionId });
}

/** Ends an earlier step's cook that is still running. Appliances accept only one cook at a time. */
function* endEarlierCook(): SagaGenerator<void> {
  yield* put(actions.setLoading(true));
  yield* end(yield* readTarget());
}

function* sendCookCommand({ payload }: ReturnType<typeof actions.sendCookCommand>): SagaGenerator<void> {
  const { sessionId } = yield* readTarget();
  const step = yield* select(selectCurrentStep);
  if (!step) throw new Error('Step not found');
  if (yield* select(selectIsEarlierCookRunning)) yield* endEarlierCook();
  yield* storeCookStep(sessionId, step);
  const { instruction_type, parameters } = step.probe_instruction ?? {};
  const isProbeStep = instruction_type === START_COOK && !step.appliance_instruction;
  if (!isProbeStep || !(yield* select(selectSelectedProbe))) {
    yield* startAppliance(step, payload?.cookingTime);
    return;
  }
  const isCooking = yield* startProbe(parameters, readTargetTemps(parameters));
  // Advance the recipe at once: hubs have no Start button, so the cook has begun.
  const isCurrent = (yield* select(selectCurrentStep)) === step;
  if (isCooking && isCurrent) yield* put(actions.advanceToNextStep());
}

/** Starts the probe's cook for the step on screen, without advancing the recipe. */
function* startProbeCook(): SagaGenerator<void> {
  const { sessionId } = yield* readTarget();
  const step = yield* select(selectViewedStep);
  const instruction = step?.probe_instruction;
  if (!instruction) throw new Error('No probe instruction');
  if (instruction.instruction_type !== START_COOK) throw new Error('Not a START_COOK probe instruction');
  yield* storeCookStep(sessionId, step);
  const { parameters } = instruction;
  const { targetTempF, removeTempF } = readTargetTemps(parameters);
  const { target_temp = targetTempF, remove_temp = removeTempF } = parameters ?? {};
  yield* startProbe(parameters, { targetTempF: target_temp, removeTempF: remove_temp });
}

/** Ends the recipe's cook. Another cook that has replaced it on the appliance continues. */
function* cancelCook(): SagaGenerator<void> {
  const { deviceId, sessionId } = yield* readTarget();
  // Disable the page's main button while waiting for the cooker's report. A cook that is started in the meantime would
  // be ended, too.
  yield* put(actions.setLoading(true));
  try {
    yield* awaitCookerReport(deviceId);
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

/**
 * Sends the appliance the user's confirmation that the food is in the oven, or off the heat. A hot oven also continues
 * when its door is opened and closed, but a user whose food is already inside doesn't do that.
 */
function* confirmFood(): SagaGenerator<void> {
  const { deviceId, sessionId } = yield* readTarget();
  const alertId = yield* select(restAlertRuleIdSelector);
  yield* put(actions.setLoading(true));
  try {
    yield* runCommand({ deviceId }, CookingSessionCommand.ackCookAlert, { sessionId, alertId });
  } finally {
    yield* put(actions.setLoading(false));
  }
}

const createPauseResumeWorker = (
  action: typeof CookingSessionCommand.pauseCook | typeof CookingSessionCommand.resumeCook,
) =>
  function* (): SagaGenerator<void> {
    const { deviceId, sessionId } = yield* readTarget();
    yield* awaitCookerReport(deviceId);
    if (yield* select(hasOtherCook, { deviceId, sessionId })) return;
    yield* runCommand({ deviceId }, action, { sessionId });
  };

/** Wraps a worker so that the recipe's page shows its errors. Errors after the recipe was closed are only logged. */
const withErrorShown = <Action>(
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

/**
 * Marks the appliance as cooking again if it didn't stop the cook of an earlier step. The new step's cook was never
 * sent then, so the record has no `cookStepNumber`.
 */
function* restoreEarlierCook(): SagaGenerator<void> {
  const { id: sessionId = '' } = (yield* select(selectSession)) ?? {};
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (isDocumentCook(process) && !process.cookStepNumber) yield* markApplianceCooking(sessionId, process);
}

/**
 * Wraps a worker that starts a cook. Requests are ignored while an earlier one is being handled, such as the second
 * press of a double press.
 */
const starting = <Action>(worker: (action: Action) => SagaGenerator<void>, otherwise?: string) =>
  withErrorShown(function* (action: Action) {
    if (yield* select(selectIsLoading)) return;
    try {
      yield* worker(action);
    } catch (error) {
      // Enable the page's main button again. The error may have come before the start, while an earlier cook was being
      // ended.
      yield* put(actions.setLoading(false));
      if (isRefusal(error)) yield* put(actions.cookEnded());
      yield* restoreEarlierCook();
      throw error;
    }
  }, otherwise);

/** Sends the commands of the open recipe to its appliances. */
export function* documentCookSaga() {
  yield* takeEvery(actions.sendCookCommand, starting(sendCookCommand));
  yield* takeEvery(actions.startProbeCook, starting(startProbeCook, 'Failed to start probe cook'));
  yield* takeEvery(actions.cancelCook, withErrorShown(cancelCook, 'Failed to cancel cook'));
  yield* takeEvery(actions.confirmFood, withErrorShown(confirmFood));
  yield* takeEvery(
    actions.pauseCooker,
    withErrorShown(createPauseResumeWorker(CookingSessionCommand.pauseCook)),
  );
  yield* takeEvery(
    actions.resumeCooker,
    withErrorShown(createPauseResumeWorker(CookingSessionCommand.resumeCook)),
  );
}
