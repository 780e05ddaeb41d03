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
import { guarded } from '@/state/access/guarded';
import { takePayload } from '@/state/access/outcome';
import { deviceActionCreators } from '@/state/device/actions';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { timerFromGuidedSessionSelector } from '@/state/globalTimer/selectors';
import { NO_END } from '@/state/globalTimer/types';
import {
  guidedCookingActions as actions,
  type GuidedRequest,
  type Kept,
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
import { StepCook, stepUses } from '@/state/guidedCooking/stepCook';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { served, serveLatest } from '../serve';
import { leaveAppliance, moveOn } from '../steps/markAsComplete';
import { currentCookSelector, isAtWorkSelector, stepCookSelector } from '../steps/stepCook';
import { hearOven, isOpenUntilHeard, isStepCounted } from '../timers/followOvenTime';
import { beginOvenTime, checkTimer, endStepTime } from '../timers/ovenTimers';
import {
  type CommandCheck,
  checkCommand,
  endOvenCook,
  type ForRecipe,
  isCookedNow,
  readOven,
} from './ovenCommands';
import { endsOvenCookSelector } from './ovenFunction';
import { recordBaking } from './ovenHistory';

/** More than that a phone's timers don't take. */
const LONGEST_DELAY_MS = 2 ** 31 - 1;

interface ForStep extends ForRecipe {
  /** The step that a press or a wait was about, from 0. */
  index: number;
}

/** One that is done heats nothing any more, and people pull its plug. */
function* endUnlessDone(recipe: ForRecipe): SagaGenerator<void> {
  const cook = yield* select(currentCookSelector, recipe);
  try {
    yield* endOvenCook(recipe);
  } catch (error) {
    if (cook !== StepCook.Done) throw error;
  }
}

function* leaveOven(recipe: ForRecipe): SagaGenerator<void> {
  const deviceId = yield* select(currentDeviceIdSelector, recipe);
  yield* leaveAppliance(yield* select(guidedIdSelector, recipe), deviceId);
}

interface Completion extends ForStep {
  keeps: Kept | undefined;
  isApplianceLeft?: boolean;
}

/** Completes a step while it is still the current one. */
export function* markComplete({ recipeId, index, keeps, isApplianceLeft }: Completion): SagaGenerator<void> {
  const step = { recipeId, index };
  const isCurrent = function* () {
    const session = yield* select(guidedSessionSelector, { recipeId });
    return (yield* select(progressIndexSelector, { recipeId })) === index ? session : undefined;
  };
  if (!(yield* isCurrent())) return;
  const { isRunning } = yield* readOven({ recipeId });
  if (isRunning && (yield* select(endsOvenCookSelector, step))) {
    yield* isApplianceLeft ? leaveOven({ recipeId }) : endUnlessDone({ recipeId });
  }
  const session = yield* isCurrent();
  if (!session) return;
  // Not before: what the oven couldn't be told to end goes on, or has still to be cooked.
  yield* endStepTime({ recipeId });
  const progress = session.progress.map((_, position) => position <= index);
  yield* moveOn({ guidedId: session.guidedId, progress, keeps });
  const cook = yield* select(currentCookSelector, { recipeId });
  if (cook && cook !== StepCook.Done) yield* beginOvenTime({ recipeId }, false);
}

/** Whether the section that the step belongs to may begin. */
export function* checkSectionConditions({ recipeId, index }: ForStep): SagaGenerator<CommandCheck> {
  const condition = yield* select(sectionStartConditionSelector, { recipeId, index });
  const needsHeat = condition?.properties?.condition === SectionPropertiesConditionEnum.PreheatDone;
  const cook = yield* select(stepCookSelector, { recipeId, index });
  return { shouldMarkComplete: !needsHeat || stepUses[cook].offers === 'next' };
}

/** The oven was done with the food before the recipe came to the end of the step's time. */
function* isCookedBefore(step: ForStep): SagaGenerator<boolean> {
  const isOwnTime = yield* select(isCookingTimerStepSelector, step);
  // The next step's time may begin with the end of this one.
  const isNextDue = !isOwnTime && (yield* select(isNextTimerAutoStartSelector, step));
  const timed = isNextDue ? { ...step, index: step.index + 1 } : step;
  const isTimed = yield* select(isCookingTimerStepSelector, timed);
  return isTimed && (yield* select(stepCookSelector, timed)) === StepCook.Done;
}

/** As far as its timer is concerned, which may begin here. */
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

/** Whether the oven still heats for the step: it may have lost its power, and got cold. */
function* awaitsHeat(step: ForStep): SagaGenerator<boolean> {
  const condition = (yield* select(sectionStartConditionSelector, step))?.properties?.condition;
  return (
    heating.includes((yield* readOven(step)).state) &&
    condition === SectionPropertiesConditionEnum.PreheatDone
  );
}

/**
 * The other steps of a section are what people do meanwhile. A person who heats the oven again at one of them hasn't done it by
 * that.
 */
const beginsSection = (state: RootState, { recipeId, index }: ForStep): boolean => {
  const steps = recipeStepsSelector(state, { recipeId });
  return steps?.[index]?.section_id !== steps?.[index - 1]?.section_id;
};

/** Completes the step whose cook waits at the oven, as soon as somebody has pressed Start there. */
export const checkAttendedCook = guarded('error checking attended cook: ', function* (step: ForStep) {
  const deviceId = yield* select(currentDeviceIdSelector, step);
  while (deviceId) {
    const { isRunning, state } = yield* readOven(step);
    if (isRunning && state && APPLIANCE_COOKING_STATE.includes(state)) {
      const isDone = (yield* select(beginsSection, step)) && !(yield* isCookedNow(step));
      if (isDone && !(yield* awaitsHeat(step))) yield* completeIfOver({ ...step, keeps: 'cook' });
      return;
    }
    if (!(yield* select(currentCookSelector, step))) return;
    yield* takePayload(deviceActionCreators.updateDevice, (payload) => payload.deviceId === deviceId);
  }
});

/** Waits for a timer's end, also while nobody looks at it. */
function* awaitTimer(step: ForStep, timerId: string | undefined): SagaGenerator<void> {
  while (true) {
    const timer = yield* select(timerFromGuidedSessionSelector, step);
    const isOwn = timer?.timerId === timerId;
    if (isOwn && timer?.timerFinished) return;
    const isRunning = isOwn && timer && !timer.initial && !timer.pause;
    const left = isRunning ? (timer.endTimestamp ?? NO_END) - Date.now() : undefined;
    if (left !== undefined && left <= 0 && timer?.guidedId) {
      const { guidedId } = timer;
      if (isOpenUntilHeard(timer, yield* select(uniqueProcessSelector, { processId: guidedId }))) {
        yield* hearOven(guidedId);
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
 * An oven that has come to the end of its time stops heating and calls somebody to the food. Ended by the recipe it would fall silent, before
 * anybody has heard: the recipe waits until somebody has come to the oven, or goes on by hand.
 */
function* awaitAnswer(step: ForStep, guidedId: string): SagaGenerator<void> {
  const isOwnEnd =
    (yield* select(isCookingTimerStepSelector, step)) && (yield* select(endsOvenCookSelector, step));
  while (isOwnEnd && (yield* select(isAtWorkSelector, step))) yield* hearOven(guidedId);
}

/** Goes on by itself when the step's timer is over. */
export const checkStepConditions = guarded(
  'error checking step conditions: ',
  function* (step: ForStep): SagaGenerator<void> {
    const conditions = (yield* select(recipeStepConditionsSelector, step)) ?? [];
    for (const { value } of conditions) {
      if (value.properties?.condition !== StepPropertiesConditionEnum.TimerCompleted) continue;
      yield* awaitTimer(step, value.properties.timer_id);
      yield* awaitAnswer(step, yield* select(guidedIdSelector, step));
      if ((yield* select(progressIndexSelector, step)) !== step.index) return;
      // The next pass starts the next timer. It ends this one.
      if (yield* select(isNextTimerAutoStartSelector, step))
        yield* put(actions.handleStepActions({ ...step, keeps: 'news' }));
      else yield* markComplete({ ...step, keeps: 'news' });
    }
  },
);

/**
 * The step at which food comes into the hot oven: the present one, or one that follows on what people do while that gets hot. Nothing where
 * the oven cooks before, or isn't heated.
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

/** The oven has begun to cook for a step since the recipe last went on. */
function hasFoodComeIn(state: RootState, step: ForStep): boolean {
  const { guidedId, lastMarkedComplete = 0 } = guidedSessionSelector(state, step) ?? {};
  const process = uniqueProcessSelector(state, { processId: guidedId });
  const { applianceSession, cookingSessions, timestamp = 0 } = process ?? {};
  const { state_elapsed_time: elapsedSec = 0 } = cookingSessions?.[0] ?? {};
  const cook = stepCookSelector(state, step);
  // With its door open it may still get hot.
  const isCooking = cook === StepCook.Cooking && applianceSession?.state === ApplianceSessionState.COOKING;
  return (isCooking || cook === StepCook.Done) && timestamp - elapsedSec * 1000 > lastMarkedComplete;
}

/** The phone may have slept through whole steps. The last one of a cook ends that, and waits for a press. */
function* isPassed(step: ForStep, guidedId: string): SagaGenerator<boolean> {
  const isTimed = yield* select(isCookingTimerStepSelector, step);
  if (!isTimed || (yield* select(endsOvenCookSelector, step))) return false;
  return (yield* isStepCounted({ guidedId, index: step.index })) === false;
}

/**
 * Food that waits for a hot oven is put in also without a press here: by the person who closes the door, or on another phone.
 */
const followFood = guarded('error following the food: ', function* (step: ForStep): SagaGenerator<void> {
  const { recipeId } = step;
  if (yield* isCookedNow(step)) return;
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  let foodStep = yield* select(findFoodStep, step);
  while (foodStep && !(yield* select(hasFoodComeIn, foodStep))) {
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
  } while (next.index <= foodStep.index || (yield* isPassed(next, guidedId)));
  yield* checkStepConditions(next);
});

/** What one press on an oven's step does. What it waits for afterwards ends with the next press. */
export function* handleToafStepActions({
  recipeId,
  keeps,
  isApplianceLeft,
}: GuidedRequest<'handleStepActions'>) {
  const step = { recipeId, index: yield* select(progressIndexSelector, { recipeId }) };
  const section = yield* checkSectionConditions(step);
  const command = yield* checkCommand(step);
  // A person who has jumped to the baking, or starts it anew, isn't done when the oven has begun.
  if (command.hasStarted) yield* beginOvenTime(step, true);
  const isReady = section.shouldMarkComplete && command.shouldMarkComplete;
  const error =
    command.error ?? (isReady ? yield* completeIfOver({ ...step, keeps, isApplianceLeft }) : undefined);

  const { isRunning, state } = yield* readOven(step);
  const isWaiting = isRunning && state === ApplianceSessionState.ATTENDED_BLOCK;
  if (command.hasStarted || isWaiting) yield* fork(checkAttendedCook, step);
  const next = { recipeId, index: yield* select(progressIndexSelector, { recipeId }) };
  // A step whose time was over before is held up by the oven, and would only ask for the same pass again, without end.
  const isHeldUp =
    next.index === step.index && !!(yield* select(timerFromGuidedSessionSelector, next))?.timerFinished;
  if (!isHeldUp) yield* fork(checkStepConditions, next);
  yield* fork(followFood, next);
  if (error) throw error;
}

const isOvenRecipe = (state: RootState, { recipeId }: ForRecipe): boolean =>
  !!guidedCookingDeviceTypesSelector(state, { recipeId })?.some((model) => smartToafTypes.includes(model));

/** Waits again for what a recipe waited for before a restart, until somebody presses its button. */
function* checkConditions({ recipeId }: ForRecipe): SagaGenerator<void> {
  const step = { recipeId, index: yield* select(progressIndexSelector, { recipeId }) };
  const { isRunning, state } = yield* readOven(step);
  const isWaiting = isRunning && state === ApplianceSessionState.ATTENDED_BLOCK;
  yield* race({
    waits: all([
      isWaiting ? call(checkAttendedCook, step) : undefined,
      call(checkStepConditions, step),
      call(followFood, step),
    ]),
    press: takePayload(actions.handleStepActions, (payload) => payload.recipeId === recipeId),
  });
}

function* checkAllConditions(): SagaGenerator<void> {
  for (const { recipeId } of yield* select(activeRecipesArraySelector)) {
    if (yield* select(isOvenRecipe, { recipeId })) yield* fork(checkConditions, { recipeId });
  }
}

/** The steps of recipes that an oven cooks. */
export function* ovenStepSaga() {
  yield* serveLatest(served(requests.handleStepActions, handleToafStepActions), isOvenRecipe);
  yield* takeLatest(actions.checkAllConditions, checkAllConditions);
  yield* fork(recordBaking);
}
