import { smartCookerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { CookStage, hearStage, judgeStage, type StageOfCook } from '@/devices/cooks/tracking/cookStage';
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
import { StepCook, stepFates, stepUses } from '@/state/guidedCooking/stepCook';
import { findAction } from '@/state/guidedCooking/steps';
import { isProbeStartMissedSelector } from '@/state/guidedCooking/thermometerSelectors';
import { CookFate } from '@/state/process/fate';
import type { RootState } from '@/state/slices';
import { stepFunctionSelector } from '../oven/ovenFunction';

interface Step {
  recipeId: string;
  index: number;
}

type Recipe = Omit<Step, 'index'>;

const toCook = (state: RootState, recipe: Recipe) => ({
  deviceId: currentDeviceIdSelector(state, recipe),
  sessionId: sessionIdSelector(state, recipe) || guidedIdSelector(state, recipe),
});

/** An oven gets hot for food that is still to come. */
const heating: readonly (string | undefined)[] = [
  ApplianceSessionState.DELAY_START,
  ApplianceSessionState.PREHEAT,
  ApplianceSessionState.PREHEAT_DONE,
];
/** So does a pan. */
const panHeating: readonly (number | undefined)[] = [
  OPERATING_STATE.PREHEATING,
  OPERATING_STATE.PREHEAT_DONE,
];

interface ForDevice {
  deviceId: string | undefined;
}

/** What a cook that its appliance has means for its step. */
function nameBegun(state: RootState, device: ForDevice): StepCook {
  if (heating.includes(deviceApplianceStateSelector(state, device))) return StepCook.Waiting;
  if (Number(cookingMethodSelector(state, device)) !== COOKING_METHOD.SEAR_SAUTE) return StepCook.Cooking;
  return panHeating.includes(operatingStateSelector(state, device)) ? StepCook.Waiting : StepCook.Done;
}

/** What a recipe of either kind makes of the cook of one of its steps. */
export function nameCook(
  state: RootState,
  device: ForDevice,
  { stage, fate = CookFate.Unknown }: StageOfCook,
): StepCook {
  switch (stage) {
    case CookStage.NotSent:
      return StepCook.None;
    case CookStage.Waiting:
      return StepCook.Waiting;
    case CookStage.Begun:
      return nameBegun(state, device);
    case CookStage.Over:
      return stepFates[fate];
    default:
      return stage satisfies never;
  }
}

/** Whether the recipe has food put into its oven only when that is hot. */
function isHeatAwaited(state: RootState, recipe: Recipe): boolean {
  const functionId = ovenFunctionIdSelector(state, recipe);
  const conditions = recipeSectionsSelector(state, recipe)?.flatMap(
    (section) => section.sections_recipes_conditions ?? [],
  );
  return !!conditions?.some(({ value: { properties: { condition, cooking_func_id: needed } = {} } }) => {
    const isOfCook = !functionId || !needed || functionId === needed;
    return isOfCook && condition === SectionPropertiesConditionEnum.PreheatDone;
  });
}

function nameStage(state: RootState, recipe: Recipe, stage: StageOfCook): StepCook {
  const cook = nameCook(state, { deviceId: currentDeviceIdSelector(state, recipe) }, stage);
  const isHeating = cook === StepCook.Waiting && stage.stage === CookStage.Begun;
  const isFoodIn = isHeating && isOvenRecipeSelector(state, recipe) && !isHeatAwaited(state, recipe);
  return isFoodIn ? StepCook.Cooking : cook;
}

/** How it is with what the recipe's appliance cooks for the recipe now; nothing when it has nothing of the recipe's. */
export function currentCookSelector(state: RootState, recipe: Recipe): StepCook | undefined {
  const heard = hearStage(state, toCook(state, recipe));
  return heard && nameStage(state, recipe, heard);
}

/** Whether the recipe's appliance cooks, or calls somebody to food that is done. It falls silent when the recipe ends that. */
export function isAtWorkSelector(state: RootState, recipe: Recipe): boolean {
  const { stage, isCalling } = hearStage(state, toCook(state, recipe)) ?? {};
  return stage === CookStage.Begun || !!isCalling;
}

/** A recipe may use its oven several times. What was stored before the app told these cooks apart counts for any step. */
function isForStep(state: RootState, step: Step, functionId: string | undefined): boolean {
  const { cooking_func_id: needed } = stepFunctionSelector(state, step) ?? {};
  return !functionId || !needed || functionId === needed;
}

/** What the recipe has noted of the cook that a step needs. */
function readNotes(state: RootState, step: Step) {
  const { sentStep, lostStep, lostBy = CookFate.Lost, endedCook } = guidedSessionSelector(state, step) ?? {};
  const isOfCooker = smartCookerTypes.includes(
    modelNumberSelector(state, { deviceId: currentDeviceIdSelector(state, step) }),
  );
  const isSent = isOfCooker
    ? sentStep === step.index || lostStep === step.index
    : isForStep(state, step, ovenFunctionIdSelector(state, step));
  const endedAs = endedCook && isForStep(state, step, endedCook.functionId) ? endedCook.fate : undefined;
  return { isSent, fate: lostStep === undefined ? endedAs : lostBy };
}

/** How far it is with the cook that a step needs. */
export const stepStageSelector = (state: RootState, step: Step): CookStage =>
  judgeStage(state, { ...toCook(state, step), ...readNotes(state, step) }).stage;

/** What has become of the cook that a step needs, also when its appliance has forgotten it. */
export const stepCookSelector = (state: RootState, step: Step): StepCook =>
  nameStage(state, step, judgeStage(state, { ...toCook(state, step), ...readNotes(state, step) }));

/** Whether the food of a step may be done, though its appliance has cooked it for less than its time, or nobody heard the end. */
export function isCutShortSelector(state: RootState, step: Step): boolean {
  const { lostStep, sentStep } = guidedSessionSelector(state, step) ?? {};
  const index = lostStep ?? step.index;
  const needsCook = lostStep !== undefined || sentStep === index || !!stepFunctionSelector(state, step);
  return needsCook && stepCookSelector(state, { ...step, index }) === StepCook.EndedEarly;
}

/** Whether a probe should watch the food by now and doesn't, as after a jump. */
export const isProbeDueSelector = (state: RootState, step: Step): boolean =>
  stepUses[stepCookSelector(state, step)].offers === 'start' && isProbeStartMissedSelector(state, step);

/** Whether a press on the recipe's button begins the probe's cook. */
export const isProbeStartSelector = (state: RootState, step: Step): boolean =>
  isProbeDueSelector(state, step) ||
  (!!findAction(recipeStepActionsSelector(state, step), COMMANDS.START_SESSION) &&
    stepUses[stepCookSelector(state, step)].offers === 'start');

/** The same for an oven's step; nothing where the oven has no part in it. */
export const ovenStepCookSelector = (state: RootState, step: Step): StepCook | undefined =>
  stepFunctionSelector(state, step) && stepCookSelector(state, step);
