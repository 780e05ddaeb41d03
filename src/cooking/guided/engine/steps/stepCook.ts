import { smartCookerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import {
  CookStage,
  type CookStageDetails,
  getReportedStage,
  resolveStage,
} from '@/devices/cooks/tracking/cookStage';
import {
  cookingMethodSelector,
  deviceApplianceStateSelector,
  modelNumberSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
import {
  GUIDED_COOKING_THERMOMETER_COMMANDS as COMMANDS,
  SectionPropertiesConditionEnum,
} from '@/state/guidedCooking/model';
import {
  currentDeviceIdSelector,
  guidedIdSelector,
  guidedSessionSelector,
  isOvenRecipeSelector,
  ovenFunctionIdSelector,
  recipeSectionsSelector,
  recipeStepActionsSelector,
  sessionIdSelector,
} from '@/state/guidedCooking/selectors';
import { StepCookState, stepCookRules, stepStateByOutcome } from '@/state/guidedCooking/stepCookState';
import { findStepAction } from '@/state/guidedCooking/steps';
import { isProbeStartMissedSelector } from '@/state/guidedCooking/thermometerSelectors';
import { CookOutcome } from '@/state/process/cookOutcome';
import type { RootState } from '@/state/slices';
import { stepOvenSettingsSelector } from '../oven/ovenFunction';

interface Step {
  recipeId: string;
  index: number;
}

type Recipe = Omit<Step, 'index'>;

const toCook = (state: RootState, recipe: Recipe) => ({
  deviceId: currentDeviceIdSelector(state, recipe),
  sessionId: sessionIdSelector(state, recipe) || guidedIdSelector(state, recipe),
});

/** States in which an oven heats up before the food goes in. */
const heating: readonly (string | undefined)[] = [
  ApplianceSessionState.DELAY_START,
  ApplianceSessionState.PREHEAT,
  ApplianceSessionState.PREHEAT_DONE,
];
/** States in which a pan heats up before searing. */
const panHeating: readonly (number | undefined)[] = [
  OPERATING_STATE.PREHEATING,
  OPERATING_STATE.PREHEAT_DONE,
];

interface ForDevice {
  deviceId: string | undefined;
}

/** Returns the state of a step's cook after its start: waiting for the heat, cooking or done. */
function toStartedStepCook(state: RootState, device: ForDevice): StepCookState {
  if (heating.includes(deviceApplianceStateSelector(state, device))) return StepCookState.Waiting;
  if (Number(cookingMethodSelector(state, device)) !== COOKING_METHOD.SEAR_SAUTE)
    return StepCookState.Cooking;
  return panHeating.includes(operatingStateSelector(state, device))
    ? StepCookState.Waiting
    : StepCookState.Done;
}

/**
 * Converts the stage of an appliance's cook to the state of the step's cook. Used by guided recipes and recipe
 * documents.
 */
export function toStepCookState(
  state: RootState,
  device: ForDevice,
  { stage, outcome = CookOutcome.Unknown }: CookStageDetails,
): StepCookState {
  switch (stage) {
    case CookStage.NotSent:
      return StepCookState.None;
    case CookStage.Waiting:
      return StepCookState.Waiting;
    case CookStage.Begun:
      return toStartedStepCook(state, device);
    case CookStage.Over:
      return stepStateByOutcome[outcome];
    default:
      return stage satisfies never;
  }
}

/** Whether the recipe preheats the oven before the food goes in. */
function needsPreheating(state: RootState, recipe: Recipe): boolean {
  const functionId = ovenFunctionIdSelector(state, recipe);
  const conditions = recipeSectionsSelector(state, recipe)?.flatMap(
    (section) => section.sections_recipes_conditions ?? [],
  );
  return !!conditions?.some(({ value: { properties: { condition, cooking_func_id: needed } = {} } }) => {
    const isOfCook = !functionId || !needed || functionId === needed;
    return isOfCook && condition === SectionPropertiesConditionEnum.PreheatDone;
  });
}

/** Like `toStepCookState`, but an oven that heats up with the food inside counts as cooking. */
function toRecipeStepCook(state: RootState, recipe: Recipe, stage: CookStageDetails): StepCookState {
  const cook = toStepCookState(state, { deviceId: currentDeviceIdSelector(state, recipe) }, stage);
  const isHeating = cook === StepCookState.Waiting && stage.stage === CookStage.Begun;
  const isFoodIn = isHeating && isOvenRecipeSelector(state, recipe) && !needsPreheating(state, recipe);
  return isFoodIn ? StepCookState.Cooking : cook;
}

/** Returns the state of the recipe's cook on its appliance. Undefined if the appliance has no cook of the recipe. */
export function currentCookStateSelector(state: RootState, recipe: Recipe): StepCookState | undefined {
  const report = getReportedStage(state, toCook(state, recipe));
  return report && toRecipeStepCook(state, recipe, report);
}

/**
 * Whether the recipe's appliance is cooking, or alerting the user to food that is done. Ending the cook would stop the
 * alert.
 */
export function isCookingOrAlertingSelector(state: RootState, recipe: Recipe): boolean {
  const { stage, isAlerting } = getReportedStage(state, toCook(state, recipe)) ?? {};
  return stage === CookStage.Begun || !!isAlerting;
}

/**
 * Whether the oven's cook is the one that a step needs. A recipe may use its oven several times. A cook without an id,
 * stored by an older version of the app, counts for any step.
 */
function isForStep(state: RootState, step: Step, functionId: string | undefined): boolean {
  const { cooking_func_id: needed } = stepOvenSettingsSelector(state, step) ?? {};
  return !functionId || !needed || functionId === needed;
}

/** Returns what the session has stored about the cook that a step needs. */
function readStoredCook(state: RootState, step: Step) {
  const {
    sentStep,
    lostStep,
    lostBy = CookOutcome.Lost,
    endedCook,
  } = guidedSessionSelector(state, step) ?? {};
  const isOfCooker = smartCookerTypes.includes(
    modelNumberSelector(state, { deviceId: currentDeviceIdSelector(state, step) }),
  );
  const isSent = isOfCooker
    ? sentStep === step.index || lostStep === step.index
    : isForStep(state, step, ovenFunctionIdSelector(state, step));
  const endedAs = endedCook && isForStep(state, step, endedCook.functionId) ? endedCook.fate : undefined;
  return { isSent, outcome: lostStep === undefined ? endedAs : lostBy };
}

export const stepCookStageSelector = (state: RootState, step: Step): CookStage =>
  resolveStage(state, { ...toCook(state, step), ...readStoredCook(state, step) }).stage;

/** Returns the state of the cook that a step needs, even if its appliance has forgotten it. */
export const stepCookStateSelector = (state: RootState, step: Step): StepCookState =>
  toRecipeStepCook(
    state,
    step,
    resolveStage(state, { ...toCook(state, step), ...readStoredCook(state, step) }),
  );

/** Whether a step's cook ended early, or its end wasn't reported. The food may still be done. */
export function hasCookEndedEarlySelector(state: RootState, step: Step): boolean {
  const { lostStep, sentStep } = guidedSessionSelector(state, step) ?? {};
  const index = lostStep ?? step.index;
  const needsCook = lostStep !== undefined || sentStep === index || !!stepOvenSettingsSelector(state, step);
  return needsCook && stepCookStateSelector(state, { ...step, index }) === StepCookState.EndedEarly;
}

/** Whether a probe should be monitoring the food but isn't, for example after a jump. */
export const isProbeDueSelector = (state: RootState, step: Step): boolean =>
  stepCookRules[stepCookStateSelector(state, step)].buttonAction === 'start' &&
  isProbeStartMissedSelector(state, step);

/** Whether a press on the recipe's button starts the probe's cook. */
export const isProbeStartSelector = (state: RootState, step: Step): boolean =>
  isProbeDueSelector(state, step) ||
  (!!findStepAction(recipeStepActionsSelector(state, step), COMMANDS.START_SESSION) &&
    stepCookRules[stepCookStateSelector(state, step)].buttonAction === 'start');

/** Returns the state of the cook that an oven's step needs. Undefined if the step doesn't use the oven. */
export const ovenStepCookStateSelector = (state: RootState, step: Step): StepCookState | undefined =>
  stepOvenSettingsSelector(state, step) && stepCookStateSelector(state, step);
