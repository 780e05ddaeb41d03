/*
 * Connects a recipe's current step with its oven. `checkCommand` reads the progress, the section's
 * condition and the oven's state, and from these either starts a cook, confirms that the oven is
 * hot, or just tells whether the recipe may advance. A start builds its settings from the steps
 * that are still ahead and first ends a cook that the recipe left in the oven. Errors that are
 * thrown on the way become part of the check's result.
 */
import { all, put, type SagaGenerator, select } from 'typed-redux-saga';
import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { startRecipeCook } from '@/devices/cooks/commands/startRecipeCook';
import { awaitAlertCategories } from '@/devices/management/alertCategories';
import { awaitOutcome, COMMAND_SEQUENCE_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { createRequestId } from '@/devices/protocol/createProtocol';
import { deviceActionCreators } from '@/state/device/actions';
import { notificationCategoriesSelector } from '@/state/device/selectors';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { SectionPropertiesConditionEnum } from '@/state/guidedCooking/model';
import {
  currentDeviceIdSelector,
  guidedIdSelector,
  progressIndexSelector,
  recipeStepsSelector,
  sectionStartConditionSelector,
} from '@/state/guidedCooking/selectors';
import { stepCookRules } from '@/state/guidedCooking/stepCookState';
import type { CommandProperties } from '@/state/recipe/types';
import { requestOrThrow } from '../requestOrThrow';
import { GuidedCookingError } from '../serve';
import { clearInterruptedCook } from '../session/lostCook';
import { cancelDevice } from '../steps/applianceCommands';
import { currentCookStateSelector, stepCookStateSelector } from '../steps/stepCook';
import { getGuidedCookingCookSettings } from './ovenCookSettings';
import { endsOvenCookSelector, ovenTimeSelector, stepOvenSettingsSelector } from './ovenFunction';
import { recipeOvenCookStateSelector, recipeOvenStateSelector } from './recipeOven';

export interface ForRecipe {
  recipeId: string;
}

/**
 * The result is a snapshot of the store. After a command or a wait it may be outdated and has to
 * be read again.
 */
export function* readOven({ recipeId }: ForRecipe) {
  return {
    deviceId: yield* select(currentDeviceIdSelector, { recipeId }),
    isRunning: (yield* select(recipeOvenStateSelector, { recipeId })) === DeviceState.COOKING_SESSION_RUNNING,
    state: yield* select(recipeOvenCookStateSelector, { recipeId }),
  };
}

/**
 * `guidedId` identifies the cook here, because `startCookSession` passes the same id to the oven
 * as `sessionId`.
 */
export function* endOvenCook({ recipeId }: ForRecipe): SagaGenerator<void> {
  const deviceId = yield* select(currentDeviceIdSelector, { recipeId });
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const translationKey = 'errors:guidedCooking.stopDeviceFailed';
  const failure = { message: 'Stopping device failed', translationKey };
  yield* requestOrThrow(cancelDevice, { deviceId, guidedId }, failure);
}

/** Starts the recipe's cook on the oven. Returns the error if that fails. */
export function* startCookSession({
  recipeId,
  properties,
}: ForRecipe & { properties: CommandProperties }): SagaGenerator<unknown> {
  // The alert categories have to be in the store before the settings are built, since timers with
  // an unknown category are left without an alert.
  yield* awaitAlertCategories();
  const { deviceId } = yield* readOven({ recipeId });
  const index = yield* select(progressIndexSelector, { recipeId });
  // Steps before the current one are cut off, so their timers don't become alerts again. At index
  // 4 of seven steps, only steps 4 to 6 are searched for timers.
  const settings = getGuidedCookingCookSettings({
    properties,
    ...(yield* select(ovenTimeSelector, { recipeId, index })),
    steps: (yield* select(recipeStepsSelector, { recipeId }))?.slice(index),
    notificationCategories: yield* select(notificationCategoriesSelector),
  });
  // Returns before anything is changed: a cook that is still in the oven keeps running, and the
  // session isn't updated.
  if (!settings) {
    return new GuidedCookingError({
      message: 'No cooking payload found',
      translationKey: 'errors:guidedCooking.noCookingPayloadFound',
    });
  }
  const sessionId = yield* select(guidedIdSelector, { recipeId });
  // If the oven still has the recipe's last cook, end that first: ovens accept only one cook at a time.
  if (yield* select(currentCookStateSelector, { recipeId })) yield* endOvenCook({ recipeId });
  const data = { ovenFunctionId: properties.cooking_func_id };
  // Stored before the command is sent, so the session knows its oven function even if the oven's
  // answer gets lost.
  yield* put(actions.updateGuidedSession({ guidedId: sessionId, data }));
  const error = yield* startRecipeCook({
    deviceId,
    sessionId,
    data: { ...settings, type: 'GUIDED_COOKING' },
  });
  // The interrupted cook is cleared only after a successful start. After a failure it stays, so
  // the next attempt still finds it.
  if (error) workerLog.error('startCookSession error: ', error);
  else yield* clearInterruptedCook(sessionId, deviceId);
  return error;
}

/** Confirms the oven's alert that it is hot. */
function* acknowledge({ recipeId }: ForRecipe): SagaGenerator<void> {
  const { deviceId } = yield* readOven({ recipeId });
  const sessionId = yield* select(guidedIdSelector, { recipeId });
  const requestId = yield* createRequestId(deviceId);
  // `all` runs its effects in order, so the waiting begins before the command is sent. The other
  // way round, a quick answer could be missed.
  const { outcome } = yield* all({
    outcome: awaitOutcome({ deviceId, requestId }, COMMAND_SEQUENCE_LIMIT_MS),
    order: put(deviceActionCreators.ackCookAlert({ deviceId, sessionId, requestId })),
  });
  // No outcome means that the oven stayed silent until the limit. `checkCommand` catches this
  // error as well as the oven's own.
  if (!outcome) throw Errors.RequestTimedOut();
  if (outcome.error) throw outcome.error;
}

/**
 * Whether the oven cooks the food during this step. If so, the step isn't over when the oven starts. Any step with an
 * oven's timer counts, so also one that the user has jumped to, or whose earlier cook was lost.
 */
export function* isCookingDuringStep(step: ForRecipe & { index: number }): SagaGenerator<boolean> {
  // The second condition also covers a step without an oven timer, if it is the last one before
  // the section that ends the cook.
  const timer = yield* select(activeStepActionTimerSelector, step);
  return !!timer?.smart || (yield* select(endsOvenCookSelector, step));
}

/**
 * `hasStarted` and `error` come only with `shouldMarkComplete: false`. If both are missing then,
 * the recipe is simply waiting for the oven.
 */
export interface CommandCheck {
  shouldMarkComplete: boolean;
  /** Whether the oven has just received the section's cook, and waits for its Start button. */
  hasStarted?: boolean;
  error?: unknown;
}

/** Starts the oven's cook if the step needs it. Returns whether the oven lets the recipe advance. */
export function* checkCommand({ recipeId }: ForRecipe): SagaGenerator<CommandCheck> {
  try {
    const step = { recipeId, index: yield* select(progressIndexSelector, { recipeId }) };
    const condition = (yield* select(sectionStartConditionSelector, step))?.properties;
    const properties = yield* select(stepOvenSettingsSelector, step);
    const { isRunning, state } = yield* readOven(step);
    // The step must have oven settings, and its cook must be in a state in which the button means
    // starting. Even a successful start doesn't complete the step.
    if (properties && stepCookRules[yield* select(stepCookStateSelector, step)].buttonAction === 'start') {
      const error = yield* startCookSession({ recipeId, properties });
      return { shouldMarkComplete: false, ...(error ? { error } : { hasStarted: true }) };
    }
    if (isRunning && condition?.condition === SectionPropertiesConditionEnum.PreheatDone) {
      // For a step without the oven's timer, such as putting the food in, the confirmation is
      // enough and the recipe advances. If the oven cooks during the step, the step stays open.
      if (state === ApplianceSessionState.PREHEAT_DONE) {
        yield* acknowledge(step);
        if (yield* isCookingDuringStep(step)) return { shouldMarkComplete: false };
      }
      if (state === ApplianceSessionState.PREHEAT) return { shouldMarkComplete: false };
    }
    // An oven that isn't running never holds the recipe back here. A running one does so only in
    // `ATTENDED_BLOCK`, so without the section's preheat condition the recipe also advances during
    // heating.
    return { shouldMarkComplete: !isRunning || state !== ApplianceSessionState.ATTENDED_BLOCK };
  } catch (error) {
    workerLog.error('error checking command: ', error);
    return { shouldMarkComplete: false, error };
  }
}
