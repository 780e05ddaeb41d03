import { all, put, type SagaGenerator, select } from 'typed-redux-saga';
import { cookingFunctions } from '@/base/catalogue/cookingFunctions';
import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { startAndWait } from '@/devices/cooks/commands/startAndWait';
import { awaitAlertCategories } from '@/devices/management/alertCategories';
import { awaitOutcome, WORK_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { drawRequestId } from '@/devices/protocol/createProtocol';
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
import { stepUses } from '@/state/guidedCooking/stepCook';
import type { CommandProperties } from '@/state/recipe/types';
import { demand } from '../demand';
import { GuidedCookingError } from '../serve';
import { takeBackLostCook } from '../session/lostCook';
import { cancelDevice } from '../steps/applianceCommands';
import { currentCookSelector, stepCookSelector } from '../steps/stepCook';
import { getGuidedCookingCookSettings } from './ovenCookSettings';
import { endsOvenCookSelector, ovenTimeSelector, stepFunctionSelector } from './ovenFunction';
import { recipeOvenCookSelector, recipeOvenSelector } from './recipeOven';

export interface ForRecipe {
  recipeId: string;
}

/** The recipe's oven as it is now. */
export function* readOven({ recipeId }: ForRecipe) {
  return {
    deviceId: yield* select(currentDeviceIdSelector, { recipeId }),
    isRunning: (yield* select(recipeOvenSelector, { recipeId })) === DeviceState.COOKING_SESSION_RUNNING,
    state: yield* select(recipeOvenCookSelector, { recipeId }),
  };
}

export function* endOvenCook({ recipeId }: ForRecipe): SagaGenerator<void> {
  const deviceId = yield* select(currentDeviceIdSelector, { recipeId });
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  const translationKey = 'errors:guidedCooking.stopDeviceFailed';
  const failure = { message: 'Stopping device failed', translationKey };
  yield* demand(cancelDevice, { deviceId, guidedId }, failure);
}

/** Gives what went wrong. */
export function* startCookSession({
  recipeId,
  properties,
}: ForRecipe & { properties: CommandProperties }): SagaGenerator<unknown> {
  yield* awaitAlertCategories();
  const { deviceId } = yield* readOven({ recipeId });
  const index = yield* select(progressIndexSelector, { recipeId });
  const settings = getGuidedCookingCookSettings({
    properties,
    ...(yield* select(ovenTimeSelector, { recipeId, index })),
    steps: (yield* select(recipeStepsSelector, { recipeId }))?.slice(index),
    notificationCategories: yield* select(notificationCategoriesSelector),
  });
  if (!settings || !(settings.cooking_methods[0]?.cooking_method ?? '' in cookingFunctions)) {
    return new GuidedCookingError({
      message: 'No cooking payload found',
      translationKey: 'errors:guidedCooking.noCookingPayloadFound',
    });
  }
  const sessionId = yield* select(guidedIdSelector, { recipeId });
  // It may still have what it cooked for the recipe before, and takes one cook at a time.
  if (yield* select(currentCookSelector, { recipeId })) yield* endOvenCook({ recipeId });
  const data = { ovenFunctionId: properties.cooking_func_id };
  yield* put(actions.updateGuidedSession({ guidedId: sessionId, data }));
  const error = yield* startAndWait({ deviceId, sessionId, data: { ...settings, type: 'GUIDED_COOKING' } });
  if (error) workerLog.error('startCookSession error: ', error);
  else yield* takeBackLostCook(sessionId, deviceId);
  return error;
}

/** Tells the oven that somebody has seen that it is hot. */
function* acknowledge({ recipeId }: ForRecipe): SagaGenerator<void> {
  const { deviceId } = yield* readOven({ recipeId });
  const sessionId = yield* select(guidedIdSelector, { recipeId });
  const requestId = yield* drawRequestId(deviceId);
  const { outcome } = yield* all({
    outcome: awaitOutcome({ deviceId, requestId }, WORK_LIMIT_MS),
    order: put(deviceActionCreators.ackCookAlert({ deviceId, sessionId, requestId })),
  });
  if (!outcome) throw Errors.RequestTimedOut();
  if (outcome.error) throw outcome.error;
}

/** The food cooks during the step itself, which isn't over when the oven begins: somebody has jumped there, or the cook was lost. */
export function* isCookedNow(step: ForRecipe & { index: number }): SagaGenerator<boolean> {
  const timer = yield* select(activeStepActionTimerSelector, step);
  return !!timer?.smart || (yield* select(endsOvenCookSelector, step));
}

export interface CommandCheck {
  shouldMarkComplete: boolean;
  /** The oven got the section's cook in this pass, and waits for somebody to press its Start. */
  hasStarted?: boolean;
  error?: unknown;
}

/** Starts the oven's cook when it is time, and says whether the oven lets the recipe go on. */
export function* checkCommand({ recipeId }: ForRecipe): SagaGenerator<CommandCheck> {
  try {
    const step = { recipeId, index: yield* select(progressIndexSelector, { recipeId }) };
    const condition = (yield* select(sectionStartConditionSelector, step))?.properties;
    const properties = yield* select(stepFunctionSelector, step);
    const { isRunning, state } = yield* readOven(step);
    if (properties && stepUses[yield* select(stepCookSelector, step)].offers === 'start') {
      const error = yield* startCookSession({ recipeId, properties });
      return { shouldMarkComplete: false, ...(error ? { error } : { hasStarted: true }) };
    }
    if (isRunning && condition?.condition === SectionPropertiesConditionEnum.PreheatDone) {
      if (state === ApplianceSessionState.PREHEAT_DONE) {
        yield* acknowledge(step);
        if (yield* isCookedNow(step)) return { shouldMarkComplete: false };
      }
      if (state === ApplianceSessionState.PREHEAT) return { shouldMarkComplete: false };
    }
    return { shouldMarkComplete: !isRunning || state !== ApplianceSessionState.ATTENDED_BLOCK };
  } catch (error) {
    workerLog.error('error checking command: ', error);
    return { shouldMarkComplete: false, error };
  }
}
