import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { NOTIFICATION_CATEGORY_NUM } from '@/base/catalogue/notificationCategories';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { nameCook } from '@/cooking/guided/engine/steps/stepCook';
import { CookStage, hearStage, judgeStage } from '@/devices/cooks/tracking/cookStage';
import {
  cookingMethodSelector,
  deviceApplianceStateSelector,
  modelNumberSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
import { StepCook } from '@/state/guidedCooking/stepCook';
import type { FlattenedStep } from '@/state/guidedCookingV2/document';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import {
  selectConnectedDevice,
  selectCurrentStep,
  selectCurrentStepNumber,
  selectFlattenedSteps,
  selectHasSentCookCommand,
  selectNextStep,
  selectRecipe,
  selectSession,
} from '@/state/guidedCookingV2/selectors';
import { findRunningCook, goesOnMeanwhile } from '@/state/guidedCookingV2/sessionEnd';
import { getRecipeKey } from '@/state/guidedCookingV2/steps';
import { isCalled } from '@/state/process/cookEnd';
import { getCookingNotificationId } from '@/state/process/readAlertRules';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { type ApplianceKind, applianceLinkSelector, getApplianceKind } from './linkedAppliance';

const toCook = (state: RootState) => ({
  deviceId: selectConnectedDevice(state)?.deviceId,
  sessionId: selectSession(state)?.id,
});

/** How far the linked appliance is with what it has of the recipe's. */
export const linkedStageSelector = (state: RootState): CookStage | undefined =>
  hearStage(state, toCook(state))?.stage;

/** The appliance has the step, and somebody has to press its key. */
export const isKeyAwaitedSelector = (state: RootState): boolean =>
  selectHasSentCookCommand(state) && linkedStageSelector(state) === CookStage.Waiting;

/** How it is with what the linked appliance cooks for the recipe now; nothing when it has nothing of the recipe's. */
export function currentCookSelector(state: RootState): StepCook | undefined {
  const cook = toCook(state);
  const heard = hearStage(state, cook);
  return heard && nameCook(state, cook, heard);
}

/** What has become of the cook that the step needs that is being done. */
export function stepCookSelector(state: RootState): StepCook {
  const cook = toCook(state);
  const process = uniqueProcessSelector(state, { processId: cook.sessionId });
  const { cookStepNumber, cookFate: fate } = isDocumentRecord(process) ? process : {};
  const isSent = cookStepNumber === selectCurrentStepNumber(state);
  return nameCook(state, cook, judgeStage(state, { ...cook, isSent, fate }));
}

/** Whether the step is over that the linked appliance was told: its food is done, or the recipe goes on while that cooks. */
export function isStepOverSelector(state: RootState): boolean {
  const cook = toCook(state);
  const heard = hearStage(state, cook);
  if (heard?.stage !== CookStage.Begun) return heard?.stage === CookStage.Over;
  // A person who takes the pause key of an oven that heats up hasn't begun anything.
  if (deviceApplianceStateSelector(state, cook) === ApplianceSessionState.PAUSE) return false;
  const name = nameCook(state, cook, heard);
  const step = selectCurrentStep(state);
  if (name === StepCook.Waiting || !step) return false;
  // Searing has no end of its own: the next steps say what to do in the hot pan.
  return goesOnMeanwhile(step, selectNextStep(state)) ?? name === StepCook.Done;
}

/** The food is still to come into the heat, at whichever step the recipe is. Nobody waits for an appliance that isn't heard. */
export const isHeatAwaitedSelector = (state: RootState): boolean =>
  currentCookSelector(state) === StepCook.Waiting && applianceLinkSelector(state) === 'heard';

/** An oven is hot, and gives up when nobody puts the food in. */
export const isFoodAwaitedSelector = (state: RootState): boolean =>
  isHeatAwaitedSelector(state) &&
  deviceApplianceStateSelector(state, toCook(state)) === ApplianceSessionState.PREHEAT_DONE;

/** Nobody is called to a pan that is hot. */
export const isPanHeatingSelector = (state: RootState): boolean =>
  isHeatAwaitedSelector(state) &&
  operatingStateSelector(state, toCook(state)) === OPERATING_STATE.PREHEATING &&
  Number(cookingMethodSelector(state, toCook(state))) === COOKING_METHOD.SEAR_SAUTE;

/** The food was called off the heat, and its hub is gone: at most it has to rest, by the phone's timer. */
export function isRestUnwatchedSelector(state: RootState): boolean {
  const process = uniqueProcessSelector(state, { processId: selectSession(state)?.id });
  const isWatched = !!process?.deviceId && applianceLinkSelector(state) === 'heard';
  return !!process && !isWatched && isCalled(process);
}

/** The hub's rule that counts the rest, once it has called the food off the heat and waits for that; else nothing. */
export function restRuleSelector(state: RootState): string | undefined {
  if (isRestUnwatchedSelector(state)) return undefined;
  const process = uniqueProcessSelector(state, { processId: selectSession(state)?.id });
  const { notification_id: current, is_running } = process?.state_notification ?? {};
  const restRule = getCookingNotificationId({
    notificationCategory: NOTIFICATION_CATEGORY_NUM.REST_TIME_COMPLETE,
    cookingStateNotifications: process?.cooking_state_notifications,
  });
  return process && isCalled(process) && restRule === current && !is_running ? restRule : undefined;
}

/** The food comes off the heat at this step. */
export const isRemovalStep = (step: FlattenedStep | undefined): boolean =>
  step?.probe_instruction?.instruction_type === 'DISPLAY_REMOVE_FOOD';

/** The step at which food comes off the heat that its hub has called; nothing where the recipe is that far, or has no such step. */
export function calledStepSelector(state: RootState): number | undefined {
  const process = uniqueProcessSelector(state, { processId: selectSession(state)?.id });
  if (!process?.deviceId || !isCalled(process)) return undefined;
  const steps = selectFlattenedSteps(state);
  const current = selectCurrentStepNumber(state);
  const cook = findRunningCook(current, steps);
  const removal = steps.slice(current).find(isRemovalStep)?.step_number;
  return removal && findRunningCook(removal, steps) === cook ? removal : undefined;
}

/** What heats for the recipe and would stop with it, on whichever of its appliances. */
export function heatingKindSelector(state: RootState): ApplianceKind | undefined {
  const recipe = selectRecipe(state);
  const heating = Object.entries(uniqueProcessesSelector(state)).find(
    ([sessionId, process]) =>
      isDocumentRecord(process) &&
      !!recipe &&
      process.recipeKey === getRecipeKey(recipe) &&
      hearStage(state, { deviceId: process.deviceId, sessionId })?.stage === CookStage.Begun,
  );
  return heating && getApplianceKind(modelNumberSelector(state, { deviceId: heating[1].deviceId }));
}
