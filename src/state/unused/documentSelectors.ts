import { createSelector } from '@/state/access/createSelector';
import {
  cookingMethodSelector,
  operatingErrorSelector,
  operatingStateSelector,
  operatingWarningSelector,
  pressureReleaseSelector,
} from '@/state/device/selectors';
import type { FlattenedStep, RecipeDocument } from '@/state/guidedCookingV2/document';
import { normalizeRecipe } from '@/state/guidedCookingV2/normalizeRecipe';
import {
  createProbeStepTypeSelector,
  findDocumentStep,
  forConnectedDevice,
  memoizeByArgument,
  selectCurrentApplianceInstruction,
  selectCurrentStep,
  selectCurrentStepInstruction,
  selectCurrentStepNumber,
  selectCurrentStepProbeInstruction,
  selectCustomRecipes,
  selectCustomRecipesWithIds,
  selectIngredientsWithSteps,
  selectProbeStartCookStep,
  selectRecipe,
  selectStepProgress,
  selectViewedStepInstruction,
  selectViewedStepIsProbeStartCook,
  selectViewedStepProbeInstruction,
} from '@/state/guidedCookingV2/selectors';
import { findRunningCookStart, START_COOK } from '@/state/guidedCookingV2/sessionEnd';
import { hasTimer } from '@/state/guidedCookingV2/steps';
import type { RootState } from '@/state/slices';

// Selectors for recipe documents that nothing in the app uses.

const NO_SECTIONS: RecipeDocument['torvel:instructions'] = [];
const NO_EQUIPMENT: RecipeDocument['torvel:equipment'] = [];

export const selectSections = (state: RootState) =>
  selectRecipe(state)?.['torvel:instructions'] ?? NO_SECTIONS;

export const selectEquipment = (state: RootState) =>
  selectRecipe(state)?.['torvel:equipment'] ?? NO_EQUIPMENT;

export const selectProbeStartCookParams = (state: RootState) =>
  selectProbeStartCookStep(state)?.probe_instruction?.parameters;

export const selectStepByNumber = memoizeByArgument(
  (stepNumber: number) => (state: RootState) => findDocumentStep(state, stepNumber),
);

export const selectCurrentStepHasApplianceInstruction = (state: RootState) =>
  !!selectCurrentApplianceInstruction(state);

export const selectCurrentStepEstimatedTimeMinutes = (state: RootState) =>
  selectCurrentApplianceInstruction(state)?.parameters?.time_minutes;

export const selectCurrentStepHasProbeInstruction = (state: RootState) =>
  !!selectCurrentStepProbeInstruction(state);

export const selectCurrentStepRequiresProbeDevice = (state: RootState) =>
  selectCurrentStepProbeInstruction(state)?.instruction_type === START_COOK;

export const selectCurrentStepHasStepInstruction = (state: RootState) =>
  !!selectCurrentStepInstruction(state);

export const selectCurrentStepInstructionTimer = (state: RootState) =>
  selectCurrentStepInstruction(state)?.parameters?.timer[0];

export const selectCurrentStepInstructionNotification = (state: RootState) =>
  selectCurrentStepInstruction(state)?.parameters?.notification;

export const selectViewedStepIsInsertProbe = createProbeStepTypeSelector('INSERT_PROBE');

export const selectViewedStepIsDisplayCookNotification =
  createProbeStepTypeSelector('DISPLAY_COOK_NOTIFICATION');

export const selectViewedStepIsDisplayRemoveFood = createProbeStepTypeSelector('DISPLAY_REMOVE_FOOD');

export const selectViewedStepProbeStartCookParams = (state: RootState) =>
  selectViewedStepIsProbeStartCook(state) ? selectViewedStepProbeInstruction(state)?.parameters : undefined;

export const selectViewedStepHasStepInstruction = (state: RootState) => !!selectViewedStepInstruction(state);

const ofStep = createSelector(
  [selectIngredientsWithSteps, (_: RootState, stepNumber: number) => stepNumber],
  (ingredients, stepNumber) =>
    ingredients.filter(({ mapped_to_steps }) => mapped_to_steps.includes(stepNumber)),
);

export const selectStepIngredients = memoizeByArgument(
  (stepNumber: number) => (state: RootState) => ofStep(state, stepNumber),
);

export const selectCurrentStepIngredients = (state: RootState) =>
  ofStep(state, selectCurrentStepNumber(state));

export const selectCompletedStepsCount = (state: RootState) =>
  selectStepProgress(state).filter(({ completed }) => completed).length;

export function selectCurrentStepHasTimer(state: RootState): boolean {
  const step = selectCurrentStep(state);
  return !!step && hasTimer(step);
}

export const selectCookerOperatingState = forConnectedDevice(operatingStateSelector);

export const selectCookerCookingMethod = forConnectedDevice(cookingMethodSelector);

export const selectCookerPressureRelease = forConnectedDevice(pressureReleaseSelector);

export const selectCookerOperatingWarning = forConnectedDevice(operatingWarningSelector);

export const selectCookerOperatingError = forConnectedDevice(operatingErrorSelector);

export const selectCustomRecipesArray = createSelector([selectCustomRecipesWithIds], (entries) =>
  entries.map(({ recipe }) => recipe),
);

export const selectCustomRecipeById = memoizeByArgument((recipeId: string) => (state: RootState) => {
  const entry = selectCustomRecipes(state)[recipeId];
  return entry && normalizeRecipe(entry.recipe);
});

/**
 * Returns the cooking method of the cook that is running at a step. Undefined if the cook should have ended before that
 * step.
 */
export function getActiveCookingMethod(
  stepNumber: number,
  steps: readonly FlattenedStep[],
): string | undefined {
  const { final_step = stepNumber, cooking_method } =
    findRunningCookStart(stepNumber, steps)?.parameters ?? {};
  return final_step >= stepNumber ? cooking_method : undefined;
}

export const findCookingSessionEndStep = (
  stepNumber: number,
  _: unknown,
  steps: readonly FlattenedStep[],
): number => findRunningCookStart(stepNumber, steps)?.parameters?.final_step ?? stepNumber;
