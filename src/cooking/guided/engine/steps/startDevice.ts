import { call, delay, put, race, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { COOKING_METHOD, LID_STATUS, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { APP_ERROR, Errors } from '@/base/errors';
import { noteTold } from '@/devices/cooks/commands/startAndWait';
import { seeForRecipe } from '@/devices/cooks/tracking/recipeCook';
import { DeviceGetCommand } from '@/devices/protocol/actions';
import { createProtocol } from '@/devices/protocol/createProtocol';
import { guarded } from '@/state/access/guarded';
import { isOwnOutcome, takePayload } from '@/state/access/outcome';
import { sendRequest } from '@/state/access/requestFamily';
import { deviceSelector, isDeviceRunningSelector, modelNumberSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { globalTimerRequests } from '@/state/globalTimer/actions';
import { timerFromGuidedSessionSelector } from '@/state/globalTimer/selectors';
import {
  guidedCookingActions as actions,
  type GuidedRequest,
  guidedRequests as requests,
} from '@/state/guidedCooking/actions';
import { GUIDED_COOKING_FAILURE_CODES as CODES, GUIDED_COOKING_COMMANDS } from '@/state/guidedCooking/model';
import {
  deleteGuidedSessionLoadingSelector,
  foregroundRecipeIdSelector,
  guidedIdSelector,
  guidedSessionSelector,
  isMagicStackStepSelector,
  progressIndexSelector,
  recipeIdFromDeviceIdSelector,
  recipeStepSelector,
  sessionIdSelector,
  startDeviceLoadingSelector,
} from '@/state/guidedCooking/selectors';
import { findAction, getIsPressureCookingStep, getIsSearSauteStep } from '@/state/guidedCooking/steps';
import type { RecipeStep } from '@/state/recipe/types';
import { smartDeviceActionCreators, smartDeviceRequests } from '@/state/smartDevice/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { demand } from '../demand';
import { GuidedCookingError, serveLatest } from '../serve';
import { findDevice } from '../session/deviceRecord';
import { takeBackLostCook } from '../session/lostCook';
import { traced } from '../trace';
import { markStep } from './markAsComplete';
import { isCookLeftOver } from './progress';

type Start = GuidedRequest<'startDevice'>;

/** What of a step the cooker doesn't begin before somebody has pressed its key. */
const findAttended = (step: RecipeStep | undefined) =>
  findAction(step?.actions, GUIDED_COOKING_COMMANDS.PRESSURE) ??
  findAction(step?.actions, GUIDED_COOKING_COMMANDS.SEAR_SAUTE);

const translationKey = 'errors:guidedCooking.failedToStartDevice';

/** Waits until a cooker's own reports say so. */
function* awaitReport(deviceId: string, isReached: (device: DeviceRecord) => boolean): SagaGenerator<void> {
  while (!isReached((yield* select(deviceSelector, { deviceId })) ?? {})) {
    yield* takePayload(wifiActionCreators.notify, (report) => report.deviceId === deviceId);
  }
}

const STANDSTILL_LIMIT_MS = 5000;

/** The section before may have ended with a cook that still runs, and the cooker takes one at a time. */
function* endLeftOver({ recipe, deviceId, index }: Start, guidedId: string) {
  if (!isCookLeftOver({ recipeSteps: recipe.steps, index })) return;
  if (!(yield* select(isDeviceRunningSelector, { deviceId }))) return;
  yield* demand(
    requests.cancelDevice,
    { deviceId, guidedId },
    { message: 'Starting device failed', translationKey },
  );
  const { STANDBY, DONE } = OPERATING_STATE;
  const isIdle = ({ state }: DeviceRecord) =>
    state?.operating_state === STANDBY || state?.operating_state === DONE;
  yield* race([awaitReport(deviceId, isIdle), delay(STANDSTILL_LIMIT_MS)]);
}

function* send(start: Start, guidedId: string): SagaGenerator<void> {
  const { recipe, deviceId, properties } = start;
  yield* endLeftOver(start, guidedId);
  const device = yield* findDevice(deviceId);
  const order = { device, properties, recipe, command: 'start' as const };
  const sessionId = (yield* select(sessionIdSelector, { recipeId: start.recipeId })) ?? '';
  yield* noteTold(sessionId, deviceId);
  yield* demand(smartDeviceRequests.sendToDevice, order, {
    message: 'Starting device failed',
    translationKey,
  });
  yield* noteTold(sessionId, undefined);
  yield* takeBackLostCook(guidedId, deviceId);
}

function* startDevice(start: Start) {
  const { recipe, recipeId, deviceId, index, bypassStepSnapping } = start;
  // The command would come after the recipe's end, and the appliance wait for somebody to begin.
  if (yield* select(deleteGuidedSessionLoadingSelector, { recipeId })) throw Errors.RequestCanceled();
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const awaitedStep = findAttended(recipe.steps[index]) ? index : undefined;
  yield* put(actions.updateGuidedSession({ guidedId, data: { awaitedStep } }));
  const about = { index, guidedId, recipeId, deviceId, recipeName: recipe.name };
  yield* traced('start', about, send(start, guidedId));
  yield* demand(
    requests.onStartDeviceCompletion,
    { deviceId, recipeId, index, bypassStepSnapping },
    {
      message: 'Failed to finish start device completion task',
      errorCode: CODES.START_DEVICE_FAIL,
      translationKey,
    },
  );
}

const { PREHEATING, PREHEAT_DONE, BUILD_PRESSURE, COOKING, RELEASE_PRESSURE, STOP } = OPERATING_STATE;
const begun: readonly unknown[] = [PREHEATING, PREHEAT_DONE, BUILD_PRESSURE, COOKING, RELEASE_PRESSURE];

/**
 * Whether somebody has pressed the cooker's key for the recipe, and not for what others have sent there meanwhile. One whose lid isn't
 * locked stops at once.
 */
function hasBegun(device: DeviceRecord): boolean {
  const { status = {} } = device;
  const state = seeForRecipe(device, device.state);
  if (begun.includes(state.operating_state)) return true;
  const isOpen = status.lid_status !== undefined && Number(status.lid_status) !== LID_STATUS.LOCKED;
  return state.operating_state === STOP && state.cooking_method === COOKING_METHOD.PRESSURE && isOpen;
}

const PRESS_LIMIT_MS = 30_000;

const takeSkip = (recipeId: string) =>
  takePayload(actions.skipStageSuccess, (_, action) => isOwnOutcome(action, { recipeId }));

function* awaitStartButton({ deviceId, recipeId }: GuidedRequest<'processStartButtonTap'>) {
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const { isLate, end, jump } = yield* race({
    begin: awaitReport(deviceId, hasBegun),
    jump: takePayload(actions.setInitialIndex, (jumped) => jumped.recipeId === recipeId),
    skip: takeSkip(recipeId),
    end: takePayload(actions.deleteGuidedSessionSet, (ended) => ended.guidedId === guidedId),
    isLate: delay(PRESS_LIMIT_MS),
  });
  if (end || jump) throw Errors.RequestCanceled();
  if (isLate) throw Errors.RequestTimedOut();
}

type PageValue = Parameters<typeof actions.updateTopLevelValueByKey>[0];

/** Another recipe's page isn't concerned. */
function* tellPage(recipeId: string, ...values: PageValue[]) {
  if ((yield* select(foregroundRecipeIdSelector)) !== recipeId) return;
  for (const value of values) yield* put(actions.updateTopLevelValueByKey(value));
}

const HINT = `If the unit's Start/Stop button is still not blinking, please tap "Try Again".`;

interface Wait {
  recipeId: string;
  deviceId: string;
  /** Where the recipe was when the wait began. */
  progressIndex: number;
}

const ASK_LIMIT_MS = 2000;

/** Asks a cooker how it is: what it said last may be old. Gives what it does; nothing when it isn't heard. */
function* askCooker(deviceId: string): SagaGenerator<DeviceRecord | undefined> {
  const { request } = createProtocol(yield* select(modelNumberSelector, { deviceId }));
  const { report } = yield* race({
    report: takePayload(
      wifiActionCreators.notify,
      (news) => news.deviceId === deviceId && !!news.device?.state,
    ),
    silence: call(function* () {
      yield* request({ deviceId, action: DeviceGetCommand.getState, duration: ASK_LIMIT_MS });
      yield* delay(ASK_LIMIT_MS);
    }),
  });
  return report && (yield* select(deviceSelector, { deviceId }));
}

/** The cooker forgets what it was sent, and the page offers to send it again. */
function* giveUp(
  { recipeId, deviceId, progressIndex }: Wait,
  cooker: DeviceRecord | undefined,
): SagaGenerator<never> {
  const session = yield* select(guidedSessionSelector, { recipeId });
  if (!session) throw Errors.RequestCanceled();
  const { guidedId } = session;
  // What else runs on it by now is somebody's own.
  if (cooker?.state?.operating_state === OPERATING_STATE.PENDING_COOKING) {
    yield* put(actions.updateGuidedSession({ guidedId, data: { awaitedStep: undefined } }));
    yield* put(actions.cancelDevice({ deviceId, guidedId }));
  }
  if ((yield* select(progressIndexSelector, { recipeId })) !== progressIndex) throw Errors.RequestCanceled();
  yield* tellPage(
    recipeId,
    { key: 'showSendButtonUpdateRequest', value: true },
    { key: 'guidedCookingPageErrorMessageUpdateRequest', value: HINT },
  );
  throw new GuidedCookingError({ ...Errors.RequestTimedOut().promiseError, isKnown: true });
}

/** Gives whether the stage was skipped instead. */
function* awaitPress(recipeId: string, deviceId: string): SagaGenerator<boolean> {
  const progressIndex = yield* select(progressIndexSelector, { recipeId });
  yield* tellPage(
    recipeId,
    { key: 'guidedCookingPageErrorMessageUpdateRequest', value: '' },
    { key: 'showSendButtonUpdateRequest', value: false },
  );
  const { skip, press } = yield* race({
    skip: takeSkip(recipeId),
    press: sendRequest(requests.processStartButtonTap, { deviceId, recipeId }),
  });
  if (skip) return true;
  if (press?.succeeded) return false;
  if (press?.payload.code === APP_ERROR.REQUEST_CANCELED) throw Errors.RequestCanceled();
  // The phone may have slept, or been without a network, when somebody pressed the key.
  const cooker = yield* askCooker(deviceId);
  if (cooker && hasBegun(cooker)) return false;
  return yield* giveUp({ recipeId, deviceId, progressIndex }, cooker);
}

/** The step may have cooked before, until the power went: its next cook goes through all stages again. */
function* forgetLastTime(guidedId: string, index: number): SagaGenerator<void> {
  const { timerId } = (yield* select(timerFromGuidedSessionSelector, { guidedId, index })) ?? {};
  if (!timerId) return;
  yield* demand(
    globalTimerRequests.deleteTimerById,
    { guidedId, timerId },
    { message: 'Request failed', translationKey: 'errors:requestFailed' },
  );
}

function* followStart(start: GuidedRequest<'onStartDeviceCompletion'>) {
  const { deviceId, recipeId, index, bypassStepSnapping } = start;
  const step = yield* select(recipeStepSelector, { recipeId, index });
  // The food is kept warm after the last step.
  if (!step) return;
  const isPressure = getIsPressureCookingStep({ currentStepActions: step.actions });
  const isSear = getIsSearSauteStep({ currentStepActions: step.actions });
  if ((isPressure || isSear) && (yield* awaitPress(recipeId, deviceId))) return;

  const guidedId = yield* select(guidedIdSelector, { recipeId });
  yield* forgetLastTime(guidedId, index);
  yield* demand(
    requests.executeTimer,
    {
      guidedId,
      index,
      inTextTimerIndex: 0,
      smart: true,
      required: true,
      multiStep: isPressure ? OPERATING_STATE.BUILD_PRESSURE : undefined,
      startPaused: isPressure,
      isDurationInfinite: isSear,
    },
    { message: 'failed to execute timer', translationKey: 'errors:guidedCooking.failedToExecuteTimer' },
  );
  if (yield* select(isMagicStackStepSelector, { recipeId, index })) {
    yield* tellPage(recipeId, { key: 'magicStackGuidedId', value: guidedId });
  }
  yield* markStep(
    {
      recipeId,
      index,
      skipTimerProcessing: true,
      snapToNextStepOnSuccess: !bypassStepSnapping,
      completeCurrentStep: true,
      hasJustBegun: true,
    },
    { message: 'failed to mark complete', translationKey: 'errors:guidedCooking.failedToMarkComplete' },
  );
}

type Report = ReturnType<typeof smartDeviceActionCreators.handleNewDevicesData>;

/** The key was pressed while nobody waited for it: the app was closed, or couldn't hear the cooker. */
function* catchUp(device: DeviceRecord, previous: DeviceRecord | undefined) {
  const { device_id: deviceId = '', state = {} } = device;
  const recipeId = yield* select(recipeIdFromDeviceIdSelector, { deviceId });
  const session = recipeId && (yield* select(guidedSessionSelector, { recipeId }));
  if (!session || session.awaitedStep === undefined || String(state.session_id) !== session.sessionId) return;
  const index = session.awaitedStep;
  const method = findAttended(yield* select(recipeStepSelector, { recipeId, index }))?.properties
    ?.cooking_method;
  const isCurrent = (yield* select(progressIndexSelector, { recipeId })) === index;
  if (!isCurrent || Number(method) !== state.cooking_method) return;
  if (yield* select(startDeviceLoadingSelector, { recipeId })) return;
  const { PENDING_COOKING, DONE } = OPERATING_STATE;
  if (hasBegun(device)) yield* put(actions.onStartDeviceCompletion({ deviceId, recipeId, index }));
  else if (state.operating_state === DONE && previous?.state?.operating_state === PENDING_COOKING) {
    const done = { completeCurrentStep: true, snapToNextStepOnSuccess: true, hasJustBegun: true };
    yield* put(actions.markAsComplete({ recipeId, index, ...done }));
  }
}

function* followCookers({ payload: { devices, prevDevices } }: Report) {
  for (const device of devices) {
    const previous = prevDevices.find(({ device_id }) => device_id === device.device_id);
    if (device !== previous) yield* catchUp(device, previous);
  }
}

/** Starts cookers for the steps of recipes. A newer start ends the wait of the one before. */
export function* startDeviceSaga() {
  yield* serveLatest(requests.startDevice, startDevice);
  yield* serveLatest(requests.onStartDeviceCompletion, followStart);
  yield* serveLatest(requests.processStartButtonTap, awaitStartButton);
  yield* takeEvery(
    smartDeviceActionCreators.handleNewDevicesData,
    guarded('error following cookers: ', followCookers),
  );
}
