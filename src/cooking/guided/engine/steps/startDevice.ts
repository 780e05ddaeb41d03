import { call, delay, put, race, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { APP_ERROR, Errors } from '@/base/errors';
import { storeAcceptedTime, storeSentDeviceId } from '@/devices/cooks/commands/startRecipeCook';
import { CookStage } from '@/devices/cooks/tracking/cookStage';
import { DeviceGetCommand } from '@/devices/protocol/actions';
import { createProtocol } from '@/devices/protocol/createProtocol';
import { isOwnOutcome, takePayload } from '@/state/access/outcome';
import { sendRequest } from '@/state/access/requestActionFamily';
import { withErrorLogging } from '@/state/access/withErrorLogging';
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
import { StepCookState, stepCookRules } from '@/state/guidedCooking/stepCookState';
import { findStepAction, getIsPressureCookingStep, getIsSearSauteStep } from '@/state/guidedCooking/steps';
import { processActionCreators } from '@/state/process/actions';
import type { RecipeStep } from '@/state/recipe/types';
import type { RootState } from '@/state/slices';
import { smartDeviceActionCreators, smartDeviceRequests } from '@/state/smartDevice/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { requestOrThrow } from '../requestOrThrow';
import { GuidedCookingError, served, serveLatest } from '../serve';
import { requireDevice } from '../session/deviceRecord';
import { clearInterruptedCook } from '../session/lostCook';
import { deleteTimerById } from '../timers/globalTimerSaga';
import { executeTimer } from '../timers/stepTimers';
import { traceWork } from '../trace';
import { cancelDevice } from './applianceCommands';
import { requestStepCompletion } from './markAsComplete';
import { endsEarlierCook } from './progress';
import { stepCookStageSelector, stepCookStateSelector } from './stepCook';

type Start = GuidedRequest<'startDevice'>;

/** Returns the step's action for which the user has to press the cooker's Start button. */
const findStartPressAction = (step: RecipeStep | undefined) =>
  findStepAction(step?.actions, GUIDED_COOKING_COMMANDS.PRESSURE) ??
  findStepAction(step?.actions, GUIDED_COOKING_COMMANDS.SEAR_SAUTE);

const translationKey = 'errors:guidedCooking.failedToStartDevice';

/** Waits until the cooker's reports meet a condition. */
function* awaitReport(deviceId: string, isReached: (device: DeviceRecord) => boolean): SagaGenerator<void> {
  while (!isReached((yield* select(deviceSelector, { deviceId })) ?? {})) {
    yield* takePayload(wifiActionCreators.notify, (report) => report.deviceId === deviceId);
  }
}

/** Longest time to wait until a cooker is idle after its cook was ended. */
const IDLE_LIMIT_MS = 5000;

/** Ends an earlier step's cook that is still running, because a cooker takes one at a time. */
function* endEarlierStepCook({ recipe, deviceId, index }: Start, guidedId: string) {
  if (!endsEarlierCook({ recipeSteps: recipe.steps, index })) return;
  if (!(yield* select(isDeviceRunningSelector, { deviceId }))) return;
  yield* requestOrThrow(
    cancelDevice,
    { deviceId, guidedId },
    { message: 'Starting device failed', translationKey },
  );
  const { STANDBY, DONE } = OPERATING_STATE;
  const isIdle = ({ state }: DeviceRecord) =>
    state?.operating_state === STANDBY || state?.operating_state === DONE;
  yield* race([awaitReport(deviceId, isIdle), delay(IDLE_LIMIT_MS)]);
}

function* send(start: Start, guidedId: string): SagaGenerator<void> {
  const { recipe, deviceId, properties, index } = start;
  yield* endEarlierStepCook(start, guidedId);
  const awaitedStep = findStartPressAction(recipe.steps[index]) ? index : undefined;
  const data = { sentStep: index, awaitedStep, endedCook: undefined };
  yield* put(actions.updateGuidedSession({ guidedId, data }));
  const device = yield* requireDevice(deviceId);
  const request = { device, properties, recipe, command: 'start' as const };
  const sessionId = (yield* select(sessionIdSelector, { recipeId: start.recipeId })) ?? '';
  yield* storeSentDeviceId(sessionId, deviceId);
  yield* requestOrThrow(smartDeviceRequests.sendToDevice, request, {
    message: 'Starting device failed',
    translationKey,
  });
  yield* storeAcceptedTime(sessionId);
  yield* clearInterruptedCook(guidedId, deviceId);
}

export const startDevice = served(requests.startDevice, function* (start) {
  const { recipe, recipeId, deviceId, index, bypassStepSnapping } = start;
  // Send nothing if the recipe is being ended. The command would arrive after the end, and the cooker would wait for
  // its Start button.
  if (yield* select(deleteGuidedSessionLoadingSelector, { recipeId })) throw Errors.RequestCanceled();
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const about = { index, guidedId, recipeId, deviceId, recipeName: recipe.name };
  yield* traceWork('start', about, send(start, guidedId));
  yield* requestOrThrow(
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

const awaitSkip = (recipeId: string) =>
  takePayload(actions.skipStageSuccess, (_, action) => isOwnOutcome(action, { recipeId }));

/** Waits until the appliance has started the last cook that it was sent, or no longer has it. */
function* awaitBegin(deviceId: string, recipeId: string): SagaGenerator<void> {
  const { sentStep: index = 0 } = (yield* select(guidedSessionSelector, { recipeId })) ?? {};
  while ((yield* select(stepCookStageSelector, { recipeId, index })) === CookStage.Waiting) {
    yield* takePayload(wifiActionCreators.notify, (report) => report.deviceId === deviceId);
  }
}

const awaitStartButton = served(requests.processStartButtonTap, function* ({ deviceId, recipeId }) {
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const { isLate, end, jump } = yield* race({
    begin: call(awaitBegin, deviceId, recipeId),
    jump: takePayload(actions.setInitialIndex, (jumped) => jumped.recipeId === recipeId),
    skip: awaitSkip(recipeId),
    end: takePayload(actions.deleteGuidedSessionSet, (ended) => ended.guidedId === guidedId),
    isLate: delay(PRESS_LIMIT_MS),
  });
  if (end || jump) throw Errors.RequestCanceled();
  if (isLate) throw Errors.RequestTimedOut();
});

type PageValue = Parameters<typeof actions.updateTopLevelValueByKey>[0];

function* updateOpenPage(recipeId: string, ...values: PageValue[]) {
  if ((yield* select(foregroundRecipeIdSelector)) !== recipeId) return;
  for (const value of values) yield* put(actions.updateTopLevelValueByKey(value));
}

const START_HINT = `If the unit's Start/Stop button is still not blinking, please tap "Try Again".`;

const STATE_TIMEOUT_MS = 2000;

/** Requests the cooker's state, because its last report may be outdated. Returns whether the cooker responds. */
function* requestCookerState(deviceId: string): SagaGenerator<boolean> {
  const { request } = createProtocol(yield* select(modelNumberSelector, { deviceId }));
  const { report } = yield* race({
    report: takePayload(
      wifiActionCreators.notify,
      (update) => update.deviceId === deviceId && !!update.device?.state,
    ),
    silence: call(function* () {
      yield* request({ deviceId, action: DeviceGetCommand.getState, duration: STATE_TIMEOUT_MS });
      yield* delay(STATE_TIMEOUT_MS);
    }),
  });
  return !!report;
}

interface Started {
  recipeId: string;
  deviceId: string;
  index: number;
}

/**
 * Gives the user time to press the cooker's Start button, and returns the cook's stage after that. Undefined if the
 * stage was skipped instead.
 */
function* awaitPress({ deviceId, ...step }: Started): SagaGenerator<CookStage | undefined> {
  const { recipeId } = step;
  const progressIndex = yield* select(progressIndexSelector, { recipeId });
  yield* updateOpenPage(
    recipeId,
    { key: 'guidedCookingPageErrorMessageUpdateRequest', value: '' },
    { key: 'showSendButtonUpdateRequest', value: false },
  );
  const { skip, press } = yield* race({
    skip: awaitSkip(recipeId),
    press: sendRequest(awaitStartButton, { deviceId, recipeId }),
  });
  if (skip) return undefined;
  if (!press?.succeeded && press?.payload.code === APP_ERROR.REQUEST_CANCELED) throw Errors.RequestCanceled();
  // Whether the cooker's state is current. If no press was reported, request the state: the phone may have been asleep
  // or offline when the user pressed Start.
  const isResponding = press?.succeeded || (yield* requestCookerState(deviceId));
  const hasStepChanged = (yield* select(progressIndexSelector, { recipeId })) !== progressIndex;
  if (hasStepChanged || !(yield* select(guidedSessionSelector, { recipeId }))) throw Errors.RequestCanceled();
  // Stop waiting if the stage is being skipped, which ends its cook.
  if (yield* select(skipStageLoadingSelector, { recipeId })) return undefined;
  const hasCookStarted = stepCookRules[yield* select(stepCookStateSelector, step)].buttonAction === 'next';
  if (isResponding && hasCookStarted) return yield* select(stepCookStageSelector, step);
  yield* updateOpenPage(
    recipeId,
    { key: 'showSendButtonUpdateRequest', value: true },
    { key: 'guidedCookingPageErrorMessageUpdateRequest', value: START_HINT },
  );
  throw new GuidedCookingError({ ...Errors.RequestTimedOut().promiseError, isKnown: true });
}

/**
 * Deletes the timer of an earlier attempt, such as before a power cut, because the new cook goes through all stages
 * again.
 */
function* deleteLastTimer(guidedId: string, index: number): SagaGenerator<void> {
  const { timerId } = (yield* select(timerFromGuidedSessionSelector, { guidedId, index })) ?? {};
  if (!timerId) return;
  yield* requestOrThrow(
    deleteTimerById,
    { guidedId, timerId },
    { message: 'Request failed', translationKey: 'errors:requestFailed' },
  );
}

/** Starts the step's timer. The cooker controls it. */
function* beginTime(recipeId: string, index: number): SagaGenerator<void> {
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const currentStepActions = yield* select(recipeStepActionsSelector, { recipeId, index });
  const isPressure = getIsPressureCookingStep({ currentStepActions });
  yield* requestOrThrow(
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
    yield* updateOpenPage(recipeId, { key: 'magicStackGuidedId', value: guidedId });
  }
}

const followStart = served(requests.onStartDeviceCompletion, function* (start) {
  const { deviceId, recipeId, index, bypassStepSnapping } = start;
  const step = yield* select(recipeStepSelector, { recipeId, index });
  // Nothing to complete after the last step, when the cooker only keeps the food warm.
  if (!step) return;
  const stage = findStartPressAction(step)
    ? yield* awaitPress({ deviceId, recipeId, index })
    : CookStage.Begun;
  // Don't complete the step if its stage was skipped, or if the user hasn't pressed Start yet. `continueLateStarts`
  // handles a later press.
  if (!stage || stage === CookStage.Waiting) return;
  yield* deleteLastTimer(yield* select(guidedIdSelector, { recipeId }), index);
  if (stage === CookStage.Begun) yield* beginTime(recipeId, index);
  yield* requestStepCompletion(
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

/** Whether the cooker cooks with the step's method. If not, the cook belongs to an earlier step, or to another user. */
function hasMethod(state: RootState, step: { recipeId: string; index: number }): boolean {
  const { cooking_method: method } = findStartPressAction(recipeStepSelector(state, step))?.properties ?? {};
  const deviceId = currentDeviceIdSelector(state, step);
  return Number(method) === Number(cookingMethodSelector(state, { deviceId }));
}

/**
 * Continues recipes if Start was pressed while no worker waited for it: the press came late, the app was closed, or the
 * cooker was disconnected.
 */
function* continueLateStarts(): SagaGenerator<void> {
  for (const { recipeId, awaitedStep: index } of Object.values(yield* select(guidedSessionsSelector))) {
    if (index === undefined) continue;
    const step = { recipeId, index };
    const isFollowed =
      (yield* select(startDeviceLoadingSelector, { recipeId })) ||
      (yield* select(onStartDeviceCompletionLoadingSelector, { recipeId }));
    const stage = yield* select(stepCookStageSelector, step);
    const isPressed =
      stage === CookStage.Begun || (yield* select(stepCookStateSelector, step)) === StepCookState.Done;
    if (isFollowed || !isPressed || !(yield* select(hasMethod, step))) continue;
    const deviceId = yield* select(currentDeviceIdSelector, { recipeId });
    const bypassStepSnapping = index !== (yield* select(progressIndexSelector, { recipeId }));
    yield* put(actions.onStartDeviceCompletion({ deviceId, ...step, bypassStepSnapping }));
  }
}

/** Starts cookers for the steps of recipes. A newer start cancels the wait for the previous one. */
export function* startDeviceSaga() {
  yield* serveLatest(startDevice);
  yield* serveLatest(followStart);
  yield* serveLatest(awaitStartButton);
  yield* takeEvery(
    [smartDeviceActionCreators.handleNewDevicesData, processActionCreators.reportCookEnded],
    withErrorLogging('error following cookers: ', continueLateStarts),
  );
}
