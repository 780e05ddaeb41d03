import {
  all,
  call,
  delay,
  fork,
  put,
  race,
  type SagaGenerator,
  select,
  take,
  takeLatest,
} from 'typed-redux-saga';
import { smartToafTypes } from '@/base/catalogue/appliances';
import { APPLIANCE_COOKING_STATE, ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { takePayload } from '@/state/access/outcome';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { deviceActionCreators } from '@/state/device/actions';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { timerFromGuidedSessionSelector } from '@/state/globalTimer/selectors';
import { NO_END } from '@/state/globalTimer/types';
import {
  guidedCookingActions as actions,
  type GuidedRequest,
  type KeptFromStep,
  guidedRequests as requests,
} from '@/state/guidedCooking/actions';
import { SectionPropertiesConditionEnum, StepPropertiesConditionEnum } from '@/state/guidedCooking/model';
import {
  activeRecipesArraySelector,
  currentDeviceIdSelector,
  guidedCookingDeviceTypesSelector,
  guidedIdSelector,
  guidedSessionSelector,
  isCookingTimerStepSelector,
  isNextTimerAutoStartSelector,
  progressIndexSelector,
  recipeStepConditionsSelector,
  recipeStepsSelector,
  sectionStartConditionSelector,
} from '@/state/guidedCooking/selectors';
import { StepCookState, stepCookRules } from '@/state/guidedCooking/stepCookState';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { served, serveLatest } from '../serve';
import { abandonAppliance, advanceRecipe } from '../steps/markAsComplete';
import {
  currentCookStateSelector,
  isCookingOrAlertingSelector,
  stepCookStateSelector,
} from '../steps/stepCook';
import { checkTimer, finishStepTimer, startOvenStepTimer } from '../timers/ovenTimers';
import { awaitOvenReport, isOvenTimingStep, isTimerEndUnconfirmed } from '../timers/ovenTimeSync';
import {
  type CommandCheck,
  checkCommand,
  endOvenCook,
  type ForRecipe,
  isCookingDuringStep,
  readOven,
} from './ovenCommands';
import { endsOvenCookSelector } from './ovenFunction';
import { recordOvenCooks } from './ovenHistory';

/** Longest delay that `setTimeout` supports. */
const LONGEST_DELAY_MS = 2 ** 31 - 1;

interface ForStep extends ForRecipe {
  /** Index of the step whose button was pressed, or whose end is awaited. */
  index: number;
}

/**
 * Ends the oven's cook. If the food is done, a failure doesn't matter: the oven no longer heats, and users may have
 * unplugged it.
 */
function* endCookUnlessDone(recipe: ForRecipe): SagaGenerator<void> {
  const cook = yield* select(currentCookStateSelector, recipe);
  try {
    yield* endOvenCook(recipe);
  } catch (error) {
    if (cook !== StepCookState.Done) throw error;
  }
}

function* abandonOven(recipe: ForRecipe): SagaGenerator<void> {
  const deviceId = yield* select(currentDeviceIdSelector, recipe);
  yield* abandonAppliance(yield* select(guidedIdSelector, recipe), deviceId);
}

interface Completion extends ForStep {
  keeps: KeptFromStep | undefined;
  isApplianceLeft?: boolean;
}

/** Completes a step if it is still the current one. */
export function* markComplete({ recipeId, index, keeps, isApplianceLeft }: Completion): SagaGenerator<void> {
  const step = { recipeId, index };
  const getSessionAtStep = function* () {
    const session = yield* select(guidedSessionSelector, { recipeId });
    return (yield* select(progressIndexSelector, { recipeId })) === index ? session : undefined;
  };
  if (!(yield* getSessionAtStep())) return;
  const { isRunning } = yield* readOven({ recipeId });
  if (isRunning && (yield* select(endsOvenCookSelector, step))) {
    yield* isApplianceLeft ? abandonOven({ recipeId }) : endCookUnlessDone({ recipeId });
  }
  const session = yield* getSessionAtStep();
  if (!session) return;
  // End the step's time only now: if the oven couldn't be stopped, the step continues.
  yield* finishStepTimer({ recipeId });
  const progress = session.progress.map((_, position) => position <= index);
  yield* advanceRecipe({ guidedId: session.guidedId, progress, keeps });
  const cook = yield* select(currentCookStateSelector, { recipeId });
  if (cook && cook !== StepCookState.Done) yield* startOvenStepTimer({ recipeId }, false);
}

export function* checkSectionConditions({ recipeId, index }: ForStep): SagaGenerator<CommandCheck> {
  const condition = yield* select(sectionStartConditionSelector, { recipeId, index });
  const needsHeat = condition?.properties?.condition === SectionPropertiesConditionEnum.PreheatDone;
  const cook = yield* select(stepCookStateSelector, { recipeId, index });
  return { shouldMarkComplete: !needsHeat || stepCookRules[cook].buttonAction === 'next' };
}

/** Whether the oven has already finished the food of a step that has a time in the recipe. */
function* isCookedBefore(step: ForStep): SagaGenerator<boolean> {
  const isOwnTime = yield* select(isCookingTimerStepSelector, step);
  const usesNextTimer = !isOwnTime && (yield* select(isNextTimerAutoStartSelector, step));
  const timed = usesNextTimer ? { ...step, index: step.index + 1 } : step;
  const isTimed = yield* select(isCookingTimerStepSelector, timed);
  return isTimed && (yield* select(stepCookStateSelector, timed)) === StepCookState.Done;
}

/** Completes the step unless its timer still has to run. May start that timer. */
function* completeIfOver(step: Completion): SagaGenerator<unknown> {
  if ((yield* select(progressIndexSelector, step)) !== step.index) return undefined;
  if (yield* isCookedBefore(step)) {
    yield* markComplete(step);
    return undefined;
  }
  const { shouldMarkComplete, error } = yield* checkTimer(step);
  if (shouldMarkComplete) yield* markComplete(step);
  return error;
}

const heating: readonly (string | undefined)[] = [
  ApplianceSessionState.PREHEAT,
  ApplianceSessionState.PREHEAT_DONE,
];

/** Whether the oven still heats up for the step, for example after a power cut. */
function* awaitsHeat(step: ForStep): SagaGenerator<boolean> {
  const condition = (yield* select(sectionStartConditionSelector, step))?.properties?.condition;
  return (
    heating.includes((yield* readOven(step)).state) &&
    condition === SectionPropertiesConditionEnum.PreheatDone
  );
}

/**
 * Whether the step is the first of its section. The other steps of a section are done while the oven works, so heating
 * the oven again doesn't complete them.
 */
const beginsSection = (state: RootState, { recipeId, index }: ForStep): boolean => {
  const steps = recipeStepsSelector(state, { recipeId });
  return steps?.[index]?.section_id !== steps?.[index - 1]?.section_id;
};

/** Waits until the user presses Start at the oven, and then completes the step. */
export const checkAttendedCook = withErrorLogging(
  'error checking attended cook: ',
  function* (step: ForStep) {
    const deviceId = yield* select(currentDeviceIdSelector, step);
    while (deviceId) {
      const { isRunning, state } = yield* readOven(step);
      if (isRunning && state && APPLIANCE_COOKING_STATE.includes(state)) {
        const isDone = (yield* select(beginsSection, step)) && !(yield* isCookingDuringStep(step));
        if (isDone && !(yield* awaitsHeat(step))) yield* completeIfOver({ ...step, keeps: 'cook' });
        return;
      }
      if (!(yield* select(currentCookStateSelector, step))) return;
      yield* takePayload(deviceActionCreators.updateDevice, (payload) => payload.deviceId === deviceId);
    }
  },
);

/** Waits until a timer ends, even if no page shows it. */
function* awaitTimer(step: ForStep, timerId: string | undefined): SagaGenerator<void> {
  while (true) {
    const timer = yield* select(timerFromGuidedSessionSelector, step);
    const isOwn = timer?.timerId === timerId;
    if (isOwn && timer?.timerFinished) return;
    const isRunning = isOwn && timer && !timer.initial && !timer.pause;
    const left = isRunning ? (timer.endTimestamp ?? NO_END) - Date.now() : undefined;
    if (left !== undefined && left <= 0 && timer?.guidedId) {
      const { guidedId } = timer;
      if (isTimerEndUnconfirmed(timer, yield* select(uniqueProcessSelector, { processId: guidedId }))) {
        yield* awaitOvenReport(guidedId);
        continue;
      }
      yield* put(globalTimerActions.finishTimer({ timerId: timer.timerId, guidedId }));
      return;
    }
    yield* race({
      change: take([globalTimerActions.updateTimerSet, globalTimerActions.createTimerSet]),
      end: left === undefined ? take(() => false) : delay(Math.min(left, LONGEST_DELAY_MS)),
    });
  }
}

/**
 * Waits until the user has reacted to the oven's last alert, or advances the recipe manually. At the end of its time
 * the oven stops heating and alerts the user. If the recipe ended the cook at once, the alert would stop unnoticed.
 */
function* awaitAlertResponse(step: ForStep, guidedId: string): SagaGenerator<void> {
  const isOwnEnd =
    (yield* select(isCookingTimerStepSelector, step)) && (yield* select(endsOvenCookSelector, step));
  while (isOwnEnd && (yield* select(isCookingOrAlertingSelector, step))) yield* awaitOvenReport(guidedId);
}

/** Advances the recipe automatically when the step's timer ends. */
export const checkStepConditions = withErrorLogging(
  'error checking step conditions: ',
  function* (step: ForStep): SagaGenerator<void> {
    const conditions = (yield* select(recipeStepConditionsSelector, step)) ?? [];
    for (const { value } of conditions) {
      if (value.properties?.condition !== StepPropertiesConditionEnum.TimerCompleted) continue;
      yield* awaitTimer(step, value.properties.timer_id);
      yield* awaitAlertResponse(step, yield* select(guidedIdSelector, step));
      if ((yield* select(progressIndexSelector, step)) !== step.index) return;
      // If the next step's timer starts automatically, handle the step as after a press. That starts the timer, and
      // cancels this worker.
      if (yield* select(isNextTimerAutoStartSelector, step))
        yield* put(actions.handleStepActions({ ...step, keeps: 'news' }));
      else yield* markComplete({ ...step, keeps: 'news' });
    }
  },
);

/**
 * Returns the step at which food goes into the hot oven. This is the current step, or a later one if there are things
 * to do while the oven heats up. Undefined if an earlier step already cooks, or if the recipe doesn't preheat the oven.
 */
function findFoodStep(state: RootState, { recipeId }: ForRecipe): ForStep | undefined {
  const { length = 0 } = recipeStepsSelector(state, { recipeId }) ?? [];
  for (let index = progressIndexSelector(state, { recipeId }); index < length; index += 1) {
    const step = { recipeId, index };
    if (isCookingTimerStepSelector(state, step)) return undefined;
    const condition = sectionStartConditionSelector(state, step)?.properties?.condition;
    const needsHeat = condition === SectionPropertiesConditionEnum.PreheatDone;
    if (needsHeat && beginsSection(state, step)) return step;
  }
  return undefined;
}

/** Whether the oven has started to cook for a step since the recipe last advanced. */
function isFoodInserted(state: RootState, step: ForStep): boolean {
  const { guidedId, lastMarkedComplete = 0 } = guidedSessionSelector(state, step) ?? {};
  const process = uniqueProcessSelector(state, { processId: guidedId });
  const { applianceSession, cookingSessions, timestamp = 0 } = process ?? {};
  const { state_elapsed_time: elapsedSec = 0 } = cookingSessions?.[0] ?? {};
  const cook = stepCookStateSelector(state, step);
  // Check the oven's own state, too: while its door is open, the step counts as cooking, but the oven may still have to
  // heat up.
  const isCooking =
    cook === StepCookState.Cooking && applianceSession?.state === ApplianceSessionState.COOKING;
  return (isCooking || cook === StepCookState.Done) && timestamp - elapsedSec * 1000 > lastMarkedComplete;
}

/**
 * Whether the oven has already finished a timed step, for example while the phone was asleep. False for the last step
 * of a cook, which waits for a press.
 */
function* isTimedStepOver(step: ForStep, guidedId: string): SagaGenerator<boolean> {
  const isTimed = yield* select(isCookingTimerStepSelector, step);
  if (!isTimed || (yield* select(endsOvenCookSelector, step))) return false;
  return (yield* isOvenTimingStep({ guidedId, index: step.index })) === false;
}

/**
 * Advances the recipe when food is put into the hot oven without a press in this app: the user has closed the door, or
 * pressed on another phone.
 */
const advanceWhenFoodIsIn = withErrorLogging(
  'error following the food: ',
  function* (step: ForStep): SagaGenerator<void> {
    const { recipeId } = step;
    if (yield* isCookingDuringStep(step)) return;
    const guidedId = yield* select(guidedIdSelector, { recipeId });
    let foodStep = yield* select(findFoodStep, step);
    while (foodStep && !(yield* select(isFoodInserted, foodStep))) {
      yield* takePayload(
        processActionCreators.updateUniqueProcess,
        ({ sessionId }) => String(sessionId) === guidedId,
      );
      foodStep = yield* select(findFoodStep, step);
    }
    if (!foodStep) return;
    const next = { recipeId, index: yield* select(progressIndexSelector, step) };
    do {
      yield* markComplete({ ...next, keeps: 'cook' });
      next.index += 1;
    } while (next.index <= foodStep.index || (yield* isTimedStepOver(next, guidedId)));
    yield* checkStepConditions(next);
  },
);

/**
 * Handles a press on the button of an oven's step. Then waits for whatever completes the recipe's current step, until
 * the next press.
 */
export function* handleToafStepActions({
  recipeId,
  keeps,
  isApplianceLeft,
}: GuidedRequest<'handleStepActions'>) {
  const step = { recipeId, index: yield* select(progressIndexSelector, { recipeId }) };
  const section = yield* checkSectionConditions(step);
  const command = yield* checkCommand(step);
  // If a baking step itself has started the cook, as after a jump, create the step's timer now. It runs once the oven
  // cooks.
  if (command.hasStarted) yield* startOvenStepTimer(step, true);
  const isReady = section.shouldMarkComplete && command.shouldMarkComplete;
  const error =
    command.error ?? (isReady ? yield* completeIfOver({ ...step, keeps, isApplianceLeft }) : undefined);

  const { isRunning, state } = yield* readOven(step);
  const isWaiting = isRunning && state === ApplianceSessionState.ATTENDED_BLOCK;
  if (command.hasStarted || isWaiting) yield* fork(checkAttendedCook, step);
  const next = { recipeId, index: yield* select(progressIndexSelector, { recipeId }) };
  // Don't wait again if the oven prevents a step from ending although its timer is over. The ended timer would repeat
  // this press endlessly.
  const isStepBlocked =
    next.index === step.index && !!(yield* select(timerFromGuidedSessionSelector, next))?.timerFinished;
  if (!isStepBlocked) yield* fork(checkStepConditions, next);
  yield* fork(advanceWhenFoodIsIn, next);
  if (error) throw error;
}

const isOvenRecipe = (state: RootState, { recipeId }: ForRecipe): boolean =>
  !!guidedCookingDeviceTypesSelector(state, { recipeId })?.some((model) => smartToafTypes.includes(model));

/**
 * After a restart of the app, waits again for whatever completes the recipe's step, until the user presses the button.
 */
function* checkConditions({ recipeId }: ForRecipe): SagaGenerator<void> {
  const step = { recipeId, index: yield* select(progressIndexSelector, { recipeId }) };
  const { isRunning, state } = yield* readOven(step);
  const isWaiting = isRunning && state === ApplianceSessionState.ATTENDED_BLOCK;
  yield* race({
    waits: all([
      isWaiting ? call(checkAttendedCook, step) : undefined,
      call(checkStepConditions, step),
      call(advanceWhenFoodIsIn, step),
    ]),
    press: takePayload(actions.handleStepActions, (payload) => payload.recipeId === recipeId),
  });
}

function* checkAllConditions(): SagaGenerator<void> {
  for (const { recipeId } of yield* select(activeRecipesArraySelector)) {
    if (yield* select(isOvenRecipe, { recipeId })) yield* fork(checkConditions, { recipeId });
  }
}

export function* ovenStepSaga() {
  yield* serveLatest(served(requests.handleStepActions, handleToafStepActions), isOvenRecipe);
  yield* takeLatest(actions.checkAllConditions, checkAllConditions);
  yield* fork(recordOvenCooks);
}
