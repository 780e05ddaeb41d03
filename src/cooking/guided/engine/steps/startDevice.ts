import { call, delay, put, race, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { APP_ERROR, Errors } from '@/base/errors';
import { noteTaken, noteTold } from '@/devices/cooks/commands/startAndWait';
import { CookStage } from '@/devices/cooks/tracking/cookStage';
import { DeviceGetCommand } from '@/devices/protocol/actions';
import { createProtocol } from '@/devices/protocol/createProtocol';
import { guarded } from '@/state/access/guarded';
import { isOwnOutcome, takePayload } from '@/state/access/outcome';
import { sendRequest } from '@/state/access/requestFamily';
import {
  cookingMethodSelector,
  deviceSelector,
  isDeviceRunningSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { timerFromGuidedSessionSelector } from '@/state/globalTimer/selectors';
import {
  guidedCookingActions as actions,
  type GuidedRequest,
  guidedRequests as requests,
} from '@/state/guidedCooking/actions';
import { GUIDED_COOKING_FAILURE_CODES as CODES, GUIDED_COOKING_COMMANDS } from '@/state/guidedCooking/model';
import {
  currentDeviceIdSelector,
  deleteGuidedSessionLoadingSelector,
  foregroundRecipeIdSelector,
  guidedIdSelector,
  guidedSessionSelector,
  guidedSessionsSelector,
  isMagicStackStepSelector,
  onStartDeviceCompletionLoadingSelector,
  progressIndexSelector,
  recipeStepActionsSelector,
  recipeStepSelector,
  sessionIdSelector,
  skipStageLoadingSelector,
  startDeviceLoadingSelector,
} from '@/state/guidedCooking/selectors';
import { StepCook, stepUses } from '@/state/guidedCooking/stepCook';
import { findAction, getIsPressureCookingStep, getIsSearSauteStep } from '@/state/guidedCooking/steps';
import { processActionCreators } from '@/state/process/actions';
import type { RecipeStep } from '@/state/recipe/types';
import type { RootState } from '@/state/slices';
import { smartDeviceActionCreators, smartDeviceRequests } from '@/state/smartDevice/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { demand } from '../demand';
import { GuidedCookingError, served, serveLatest } from '../serve';
import { findDevice } from '../session/deviceRecord';
import { takeBackLostCook } from '../session/lostCook';
import { deleteTimerById } from '../timers/globalTimerSaga';
import { executeTimer } from '../timers/stepTimers';
import { traced } from '../trace';
import { cancelDevice } from './applianceCommands';
import { markStep } from './markAsComplete';
import { isCookLeftOver } from './progress';
import { stepCookSelector, stepStageSelector } from './stepCook';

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

/** A cook of the steps before may still run, and the cooker takes one at a time. */
function* endLeftOver({ recipe, deviceId, index }: Start, guidedId: string) {
  if (!isCookLeftOver({ recipeSteps: recipe.steps, index })) return;
  if (!(yield* select(isDeviceRunningSelector, { deviceId }))) return;
  yield* demand(cancelDevice, { deviceId, guidedId }, { message: 'Starting device failed', translationKey });
  const { STANDBY, DONE } = OPERATING_STATE;
  const isIdle = ({ state }: DeviceRecord) =>
    state?.operating_state === STANDBY || state?.operating_state === DONE;
  yield* race([awaitReport(deviceId, isIdle), delay(STANDSTILL_LIMIT_MS)]);
}

function* send(start: Start, guidedId: string): SagaGenerator<void> {
  const { recipe, deviceId, properties, index } = start;
  yield* endLeftOver(start, guidedId);
  const awaitedStep = findAttended(recipe.steps[index]) ? index : undefined;
  const data = { sentStep: index, awaitedStep, endedCook: undefined };
  yield* put(actions.updateGuidedSession({ guidedId, data }));
  const device = yield* findDevice(deviceId);
  const order = { device, properties, recipe, command: 'start' as const };
  const sessionId = (yield* select(sessionIdSelector, { recipeId: start.recipeId })) ?? '';
  yield* noteTold(sessionId, deviceId);
  yield* demand(smartDeviceRequests.sendToDevice, order, {
    message: 'Starting device failed',
    translationKey,
  });
  yield* noteTaken(sessionId);
  yield* takeBackLostCook(guidedId, deviceId);
}

export const startDevice = served(requests.startDevice, function* (start) {
  const { recipe, recipeId, deviceId, index, bypassStepSnapping } = start;
  // The command would come after the recipe's end, and the appliance wait for somebody to begin.
  if (yield* select(deleteGuidedSessionLoadingSelector, { recipeId })) throw Errors.RequestCanceled();
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const about = { index, guidedId, recipeId, deviceId, recipeName: recipe.name };
  yield* traced('start', about, send(start, guidedId));
  yield* demand(
    followStart,
    { deviceId, recipeId, index, bypassStepSnapping },
    {
      message: 'Failed to finish start device completion task',
      errorCode: CODES.START_DEVICE_FAIL,
      translationKey,
    },
  );
});

const PRESS_LIMIT_MS = 30_000;

const takeSkip = (recipeId: string) =>
  takePayload(actions.skipStageSuccess, (_, action) => isOwnOutcome(action, { recipeId }));

/** Waits until the appliance has begun what it was sent last, or has it no more. */
function* awaitBegin(deviceId: string, recipeId: string): SagaGenerator<void> {
  const { sentStep: index = 0 } = (yield* select(guidedSessionSelector, { recipeId })) ?? {};
  while ((yield* select(stepStageSelector, { recipeId, index })) === CookStage.Waiting) {
    yield* takePayload(wifiActionCreators.notify, (report) => report.deviceId === deviceId);
  }
}

const awaitStartButton = served(requests.processStartButtonTap, function* ({ deviceId, recipeId }) {
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const { isLate, end, jump } = yield* race({
    begin: call(awaitBegin, deviceId, recipeId),
    jump: takePayload(actions.setInitialIndex, (jumped) => jumped.recipeId === recipeId),
    skip: takeSkip(recipeId),
    end: takePayload(actions.deleteGuidedSessionSet, (ended) => ended.guidedId === guidedId),
    isLate: delay(PRESS_LIMIT_MS),
  });
  if (end || jump) throw Errors.RequestCanceled();
  if (isLate) throw Errors.RequestTimedOut();
});

type PageValue = Parameters<typeof actions.updateTopLevelValueByKey>[0];

/** Another recipe's page isn't concerned. */
function* tellPage(recipeId: string, ...values: PageValue[]) {
  if ((yield* select(foregroundRecipeIdSelector)) !== recipeId) return;
  for (const value of values) yield* put(actions.updateTopLevelValueByKey(value));
}

const HINT = `If the unit's Start/Stop button is still not blinking, please tap "Try Again".`;

const ASK_LIMIT_MS = 2000;

/** Asks a cooker how it is: what it said last may be old. Gives whether it is heard. */
function* askCooker(deviceId: string): SagaGenerator<boolean> {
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
  return !!report;
}

interface Started {
  recipeId: string;
  deviceId: string;
  index: number;
}

/** Gives how far the cook is after somebody had time to press the cooker's key; nothing when its stage was skipped instead. */
function* awaitPress({ deviceId, ...step }: Started): SagaGenerator<CookStage | undefined> {
  const { recipeId } = step;
  const progressIndex = yield* select(progressIndexSelector, { recipeId });
  yield* tellPage(
    recipeId,
    { key: 'guidedCookingPageErrorMessageUpdateRequest', value: '' },
    { key: 'showSendButtonUpdateRequest', value: false },
  );
  const { skip, press } = yield* race({
    skip: takeSkip(recipeId),
    press: sendRequest(awaitStartButton, { deviceId, recipeId }),
  });
  if (skip) return undefined;
  if (!press?.succeeded && press?.payload.code === APP_ERROR.REQUEST_CANCELED) throw Errors.RequestCanceled();
  // The phone may have slept, or been without a network, when somebody pressed the key.
  const isHeard = press?.succeeded || (yield* askCooker(deviceId));
  const isLeft = (yield* select(progressIndexSelector, { recipeId })) !== progressIndex;
  if (isLeft || !(yield* select(guidedSessionSelector, { recipeId }))) throw Errors.RequestCanceled();
  // The cook has ended with its stage.
  if (yield* select(skipStageLoadingSelector, { recipeId })) return undefined;
  const isThere = stepUses[yield* select(stepCookSelector, step)].offers === 'next';
  if (isHeard && isThere) return yield* select(stepStageSelector, step);
  yield* tellPage(
    recipeId,
    { key: 'showSendButtonUpdateRequest', value: true },
    { key: 'guidedCookingPageErrorMessageUpdateRequest', value: HINT },
  );
  throw new GuidedCookingError({ ...Errors.RequestTimedOut().promiseError, isKnown: true });
}

/** The step may have cooked before, until the power went: its next cook goes through all stages again. */
function* forgetLastTime(guidedId: string, index: number): SagaGenerator<void> {
  const { timerId } = (yield* select(timerFromGuidedSessionSelector, { guidedId, index })) ?? {};
  if (!timerId) return;
  yield* demand(
    deleteTimerById,
    { guidedId, timerId },
    { message: 'Request failed', translationKey: 'errors:requestFailed' },
  );
}

/** The step's time runs with the cooker. */
function* beginTime(recipeId: string, index: number): SagaGenerator<void> {
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const currentStepActions = yield* select(recipeStepActionsSelector, { recipeId, index });
  const isPressure = getIsPressureCookingStep({ currentStepActions });
  yield* demand(
    executeTimer,
    {
      guidedId,
      index,
      inTextTimerIndex: 0,
      smart: true,
      required: true,
      multiStep: isPressure ? OPERATING_STATE.BUILD_PRESSURE : undefined,
      startPaused: isPressure,
      isDurationInfinite: getIsSearSauteStep({ currentStepActions }),
    },
    { message: 'failed to execute timer', translationKey: 'errors:guidedCooking.failedToExecuteTimer' },
  );
  if (yield* select(isMagicStackStepSelector, { recipeId, index })) {
    yield* tellPage(recipeId, { key: 'magicStackGuidedId', value: guidedId });
  }
}

const followStart = served(requests.onStartDeviceCompletion, function* (start) {
  const { deviceId, recipeId, index, bypassStepSnapping } = start;
  const step = yield* select(recipeStepSelector, { recipeId, index });
  // The food is kept warm after the last step.
  if (!step) return;
  const stage = findAttended(step) ? yield* awaitPress({ deviceId, recipeId, index }) : CookStage.Begun;
  // Somebody may still press the key: `catchUp` goes on then.
  if (!stage || stage === CookStage.Waiting) return;
  yield* forgetLastTime(yield* select(guidedIdSelector, { recipeId }), index);
  if (stage === CookStage.Begun) yield* beginTime(recipeId, index);
  yield* markStep(
    {
      recipeId,
      index,
      skipTimerProcessing: true,
      snapToNextStepOnSuccess: !bypassStepSnapping,
      completeCurrentStep: true,
      keeps: 'cook',
    },
    { message: 'failed to mark complete', translationKey: 'errors:guidedCooking.failedToMarkComplete' },
  );
});

/** Whether a step's cook is on its cooker: that may also cook for the step before, or for somebody else. */
function hasMethod(state: RootState, step: { recipeId: string; index: number }): boolean {
  const { cooking_method: method } = findAttended(recipeStepSelector(state, step))?.properties ?? {};
  const deviceId = currentDeviceIdSelector(state, step);
  return Number(method) === Number(cookingMethodSelector(state, { deviceId }));
}

/** The key was pressed while nobody waited for it: that took longer, the app was closed, or couldn't hear the cooker. */
function* catchUp(): SagaGenerator<void> {
  for (const { recipeId, awaitedStep: index } of Object.values(yield* select(guidedSessionsSelector))) {
    if (index === undefined) continue;
    const step = { recipeId, index };
    const isFollowed =
      (yield* select(startDeviceLoadingSelector, { recipeId })) ||
      (yield* select(onStartDeviceCompletionLoadingSelector, { recipeId }));
    const stage = yield* select(stepStageSelector, step);
    const isPressed = stage === CookStage.Begun || (yield* select(stepCookSelector, step)) === StepCook.Done;
    if (isFollowed || !isPressed || !(yield* select(hasMethod, step))) continue;
    const deviceId = yield* select(currentDeviceIdSelector, { recipeId });
    const bypassStepSnapping = index !== (yield* select(progressIndexSelector, { recipeId }));
    yield* put(actions.onStartDeviceCompletion({ deviceId, ...step, bypassStepSnapping }));
  }
}

/** Starts cookers for the steps of recipes. A newer start ends the wait of the one before. */
export function* startDeviceSaga() {
  yield* serveLatest(startDevice);
  yield* serveLatest(followStart);
  yield* serveLatest(awaitStartButton);
  yield* takeEvery(
    [smartDeviceActionCreators.handleNewDevicesData, processActionCreators.cookOver],
    guarded('error following cookers: ', catchUp),
  );
}
