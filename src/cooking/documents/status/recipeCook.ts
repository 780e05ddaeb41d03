import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { NOTIFICATION_CATEGORY_NUM } from '@/base/catalogue/notificationCategories';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { toStepCookState } from '@/cooking/guided/engine/steps/stepCook';
import { CookStage, getReportedStage, resolveStage } from '@/devices/cooks/tracking/cookStage';
import {
  cookingMethodSelector,
  deviceApplianceStateSelector,
  modelNumberSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
import { StepCookState } from '@/state/guidedCooking/stepCookState';
import type { FlattenedStep } from '@/state/guidedCookingV2/document';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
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
import { continuesDuringCook, findRunningCookStart } from '@/state/guidedCookingV2/sessionEnd';
import { getRecipeKey } from '@/state/guidedCookingV2/steps';
import { hasRemovalAlertFired } from '@/state/process/cookEnd';
import { getCookingNotificationId } from '@/state/process/readAlertRules';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { type ApplianceKind, getApplianceKind, linkedApplianceStatusSelector } from './linkedAppliance';

const toCook = (state: RootState) => ({
  deviceId: selectConnectedDevice(state)?.deviceId,
  sessionId: selectSession(state)?.id,
});

/** Stage of the recipe's cook on the linked appliance. Undefined if the appliance has none. */
export const linkedCookStageSelector = (state: RootState): CookStage | undefined =>
  getReportedStage(state, toCook(state))?.stage;

/** Whether the appliance has received the step and waits for its Start button. */
export const isStartPressAwaitedSelector = (state: RootState): boolean =>
  selectHasSentCookCommand(state) && linkedCookStageSelector(state) === CookStage.Waiting;

/**
 * State of the recipe's cook on the linked appliance, whichever step it belongs to. Undefined if the appliance has
 * none.
 */
export function currentCookStateSelector(state: RootState): StepCookState | undefined {
  const cook = toCook(state);
  const report = getReportedStage(state, cook);
  return report && toStepCookState(state, cook, report);
}

/** State or outcome of the cook for the current step. */
export function stepCookStateSelector(state: RootState): StepCookState {
  const cook = toCook(state);
  const process = uniqueProcessSelector(state, { processId: cook.sessionId });
  const { cookStepNumber, cookFate: outcome } = isDocumentCook(process) ? process : {};
  const isSent = cookStepNumber === selectCurrentStepNumber(state);
  return toStepCookState(state, cook, resolveStage(state, { ...cook, isSent, outcome }));
}

/**
 * Whether the linked appliance allows the recipe to advance: either the food is done, or the next steps take place
 * while it cooks.
 */
export function canAdvanceSelector(state: RootState): boolean {
  const cook = toCook(state);
  const report = getReportedStage(state, cook);
  if (report?.stage !== CookStage.Begun) return report?.stage === CookStage.Over;
  // Don't advance the recipe while the oven is paused: it may have been paused while preheating, before the cook began.
  if (deviceApplianceStateSelector(state, cook) === ApplianceSessionState.PAUSE) return false;
  const cookState = toStepCookState(state, cook, report);
  const step = selectCurrentStep(state);
  if (cookState === StepCookState.Waiting || !step) return false;
  // Searing counts as done when the pan is hot, since the next steps say what to do in it.
  return continuesDuringCook(step, selectNextStep(state)) ?? cookState === StepCookState.Done;
}

/**
 * Whether the appliance isn't cooking the food yet: it waits for its Start button, heats up, or is hot and waits for
 * the food. The cook may belong to any step. False if the appliance is disconnected.
 */
export const isHeatAwaitedSelector = (state: RootState): boolean =>
  currentCookStateSelector(state) === StepCookState.Waiting &&
  linkedApplianceStatusSelector(state) === 'connected';

/** Whether a hot oven waits for the food. After a while it stops waiting and ends the cook. */
export const isFoodAwaitedSelector = (state: RootState): boolean =>
  isHeatAwaitedSelector(state) &&
  deviceApplianceStateSelector(state, toCook(state)) === ApplianceSessionState.PREHEAT_DONE;

/** Whether the pan is still preheating for searing. There is no alert when it is hot. */
export const isPanHeatingSelector = (state: RootState): boolean =>
  isHeatAwaitedSelector(state) &&
  operatingStateSelector(state, toCook(state)) === OPERATING_STATE.PREHEATING &&
  Number(cookingMethodSelector(state, toCook(state))) === COOKING_METHOD.SEAR_SAUTE;

/**
 * Whether the hub has alerted the user to take the food off the heat, but no longer reports. The phone then times how
 * long the food rests.
 */
export function isRestTimedByPhoneSelector(state: RootState): boolean {
  const process = uniqueProcessSelector(state, { processId: selectSession(state)?.id });
  const isWatched = !!process?.deviceId && linkedApplianceStatusSelector(state) === 'connected';
  return !!process && !isWatched && hasRemovalAlertFired(process);
}

/**
 * Id of the hub's alert rule for the end of the food's resting time, while the hub waits for the food to come off the
 * heat. Otherwise undefined.
 */
export function restAlertRuleIdSelector(state: RootState): string | undefined {
  if (isRestTimedByPhoneSelector(state)) return undefined;
  const process = uniqueProcessSelector(state, { processId: selectSession(state)?.id });
  const { notification_id: current, is_running } = process?.state_notification ?? {};
  const restRule = getCookingNotificationId({
    notificationCategory: NOTIFICATION_CATEGORY_NUM.REST_TIME_COMPLETE,
    cookingStateNotifications: process?.cooking_state_notifications,
  });
  return process && hasRemovalAlertFired(process) && restRule === current && !is_running
    ? restRule
    : undefined;
}

/** Whether the food comes off the heat at this step. */
export const isRemovalStep = (step: FlattenedStep | undefined): boolean =>
  step?.probe_instruction?.instruction_type === 'DISPLAY_REMOVE_FOOD';

/**
 * Number of the step where the food comes off the heat, once the hub has alerted the user to do this. Undefined if the
 * recipe has reached that step or has none.
 */
export function alertedRemovalStepSelector(state: RootState): number | undefined {
  const process = uniqueProcessSelector(state, { processId: selectSession(state)?.id });
  if (!process?.deviceId || !hasRemovalAlertFired(process)) return undefined;
  const steps = selectFlattenedSteps(state);
  const current = selectCurrentStepNumber(state);
  const cook = findRunningCookStart(current, steps);
  const removal = steps.slice(current).find(isRemovalStep)?.step_number;
  return removal && findRunningCookStart(removal, steps) === cook ? removal : undefined;
}

/**
 * Kind of the appliance that is heating for the recipe and would stop if the recipe ended. A recipe may use several
 * appliances, so this isn't always the linked one.
 */
export function heatingApplianceKindSelector(state: RootState): ApplianceKind | undefined {
  const recipe = selectRecipe(state);
  const heating = Object.entries(uniqueProcessesSelector(state)).find(
    ([sessionId, process]) =>
      isDocumentCook(process) &&
      !!recipe &&
      process.recipeKey === getRecipeKey(recipe) &&
      getReportedStage(state, { deviceId: process.deviceId, sessionId })?.stage === CookStage.Begun,
  );
  return heating && getApplianceKind(modelNumberSelector(state, { deviceId: heating[1].deviceId }));
}
