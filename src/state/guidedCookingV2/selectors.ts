import { isDefined } from '@/base/isDefined';
import { createSelector } from '@/state/access/createSelector';
import { userIdSelector } from '@/state/auth/selectors';
import { deviceCategoryIdSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';
import { getDeviceCategory } from './categories';
import type { FlattenedStep, RecipeDocument, RecipeIngredient } from './document';
import { readRecipe } from './readRecipe';
import { START_COOK, shouldEndCookingSession } from './sessionEnd';
import { flattenSteps, getTimerId } from './steps';
import type { CustomRecipeEntry, GuidedCookingV2Timer } from './types';

type Select<Value> = (state: RootState) => Value;

/** One selector per argument, so that a view may ask for it anew with each drawing. */
export function perArgument<Argument, Value>(make: (argument: Argument) => Select<Value>) {
  const made = new Map<Argument, Select<Value>>();
  return (argument: Argument): Select<Value> => {
    const known = made.get(argument) ?? make(argument);
    made.set(argument, known);
    return known;
  };
}

const NO_STEPS: FlattenedStep[] = [];
const NO_INGREDIENTS: RecipeIngredient[] = [];
const NO_TIMERS: Record<string, GuidedCookingV2Timer> = {};

export const selectGuidedCookingV2 = (state: RootState) => state.GuidedCookingV2;

export const selectSession = (state: RootState) => selectGuidedCookingV2(state).session;
export const selectCurrentViewIndex = (state: RootState) => selectGuidedCookingV2(state).currentViewIndex;
export const selectIsLoading = (state: RootState) => selectGuidedCookingV2(state).isLoading;
export const selectError = (state: RootState) => selectGuidedCookingV2(state).error;

export const selectSessionStatus = (state: RootState) => selectSession(state)?.status ?? 'idle';
export const selectIsSessionActive = (state: RootState) => selectSessionStatus(state) === 'active';

// The recipe

export function selectRecipe(state: RootState): RecipeDocument | undefined {
  const recipe = selectSession(state)?.recipe;
  return recipe && readRecipe(recipe);
}

export function selectFlattenedSteps(state: RootState): FlattenedStep[] {
  const recipe = selectRecipe(state);
  return recipe ? flattenSteps(recipe) : NO_STEPS;
}
export const selectInstructions = selectFlattenedSteps;
export const selectTotalSteps = (state: RootState) => selectFlattenedSteps(state).length;

export const findStep = (state: RootState, stepNumber: number): FlattenedStep | undefined =>
  selectFlattenedSteps(state)[stepNumber - 1];

/** The kinds of appliances that the recipe uses, the first one first. A probe's hub isn't among them. */
export const selectSupportedCategories = createSelector([selectFlattenedSteps], (steps) => {
  const categories = steps.map((step) => getDeviceCategory(step.appliance_instruction?.device_category));
  return [...new Set(categories.filter(isDefined))];
});

export const selectRecipeHasAnyProbeInstruction = (state: RootState) =>
  selectFlattenedSteps(state).some((step) => step.probe_instruction);
export const selectRecipeHasAnyApplianceInstruction = (state: RootState) =>
  selectFlattenedSteps(state).some((step) => step.appliance_instruction);
/** The recipe needs no more than a hub's probe. */
export const selectIsTV12OnlyRecipe = (state: RootState) =>
  selectRecipeHasAnyProbeInstruction(state) && !selectRecipeHasAnyApplianceInstruction(state);

/** The step that starts the probe's cook. */
export const selectProbeStartCookStep = (state: RootState) =>
  selectFlattenedSteps(state).find((step) => step.probe_instruction?.instruction_type === START_COOK);

// The step that is being done

export const selectCurrentStepNumber = (state: RootState) => selectSession(state)?.currentStepNumber ?? 1;
export const selectCurrentStep = (state: RootState) => findStep(state, selectCurrentStepNumber(state));
export const selectNextStep = (state: RootState) => findStep(state, selectCurrentStepNumber(state) + 1);

export const selectCurrentApplianceInstruction = (state: RootState) =>
  selectCurrentStep(state)?.appliance_instruction;

export const selectCurrentStepProbeInstruction = (state: RootState) =>
  selectCurrentStep(state)?.probe_instruction;

export const selectCurrentStepInstruction = (state: RootState) => selectCurrentStep(state)?.step_instruction;

/** Whether the appliance's cook ends when the recipe moves on. */
export function selectShouldEndCookingSessionOnAdvance(state: RootState): boolean {
  const step = selectCurrentStep(state);
  return !!step && shouldEndCookingSession(step, selectNextStep(state), selectFlattenedSteps(state));
}

// The step on screen

export const selectViewedStep = (state: RootState) => findStep(state, selectCurrentViewIndex(state) + 1);
export const selectViewedApplianceInstruction = (state: RootState) =>
  selectViewedStep(state)?.appliance_instruction;

/** The rack whose light shows where the food goes. */
export function selectViewedStepRackPositionForLED(state: RootState): string | undefined {
  const instruction = selectViewedApplianceInstruction(state);
  return instruction?.function_code === 'set_rack_led' ? instruction.parameters?.rack_position : undefined;
}

export const selectViewedStepProbeInstruction = (state: RootState) =>
  selectViewedStep(state)?.probe_instruction;
export const selectViewedStepHasProbeInstruction = (state: RootState) =>
  !!selectViewedStepProbeInstruction(state);

export const viewedProbeStepIs = (type: string) => (state: RootState) =>
  selectViewedStepProbeInstruction(state)?.instruction_type === type;
export const selectViewedStepIsProbeStartCook = viewedProbeStepIs(START_COOK);

export const selectViewedStepInstruction = (state: RootState) => selectViewedStep(state)?.step_instruction;

// Ingredients

export const selectIngredients = (state: RootState) =>
  selectRecipe(state)?.['torvel:ingredients'] ?? NO_INGREDIENTS;

/** The numbers of the steps that use an ingredient, by its id. */
export const selectIngredientStepMap = createSelector([selectFlattenedSteps], (steps) => {
  const map = new Map<string, number[]>();
  for (const { step_number, ingredient_ids } of steps) {
    for (const id of new Set(ingredient_ids)) map.set(id, [...(map.get(id) ?? []), step_number]);
  }
  return map;
});

const UNUSED: number[] = [];

export const selectIngredientsWithSteps = createSelector(
  [selectIngredients, selectIngredientStepMap],
  (ingredients, map) =>
    ingredients.map((ingredient) => ({ ...ingredient, mapped_to_steps: map.get(ingredient.id) ?? UNUSED })),
);

// Progress and timers

export const selectStepProgress = createSelector([selectSession], (session) => session?.stepProgress ?? []);
export const selectIsStepCompleted = perArgument(
  (stepNumber: number) => (state: RootState) =>
    selectStepProgress(state).some((entry) => entry.stepNumber === stepNumber && entry.completed),
);

export const selectTimers = (state: RootState) => selectSession(state)?.timers ?? NO_TIMERS;
export const selectStepTimer = perArgument(
  (stepNumber: number) =>
    (state: RootState): GuidedCookingV2Timer | undefined =>
      selectTimers(state)[getTimerId(stepNumber)],
);
export const selectCurrentStepTimer = (state: RootState) =>
  selectStepTimer(selectCurrentStepNumber(state))(state);
export const selectViewedStepTimer = (state: RootState) =>
  selectStepTimer(selectCurrentViewIndex(state) + 1)(state);

/** The timer that runs, or else one that is paused. */
export function selectActiveTimer(state: RootState): GuidedCookingV2Timer | undefined {
  const timers = Object.values(selectTimers(state));
  return (
    timers.find(({ status }) => status === 'running') ?? timers.find(({ status }) => status === 'paused')
  );
}

// The appliance

export const selectConnectedDevice = (state: RootState) => selectSession(state)?.connectedDevice;
export const selectIsDeviceConnected = (state: RootState) =>
  selectConnectedDevice(state)?.connectionStatus === 'connected';
export const selectDeviceCookingStatus = (state: RootState) =>
  selectConnectedDevice(state)?.cookingStatus ?? 'idle';
export const selectIsDeviceCooking = (state: RootState) =>
  ['cooking', 'preheating'].includes(selectDeviceCookingStatus(state));
/** Until the recipe moves on: an appliance that cooks moves it on once for each command. */
export const selectHasSentCookCommand = (state: RootState) =>
  selectConnectedDevice(state)?.hasSentCookCommand ?? false;
export const selectSelectedProbe = (state: RootState) => selectConnectedDevice(state)?.selectedProbe;
export const selectProbeSettings = (state: RootState) => selectConnectedDevice(state)?.probeSettings;
export const selectIsProbeCooking = (state: RootState) =>
  selectConnectedDevice(state)?.isProbeCooking ?? false;

export const ofDevice =
  <Value>(select: (state: RootState, props: { deviceId: string }) => Value) =>
  (state: RootState): Value | undefined => {
    const deviceId = selectConnectedDevice(state)?.deviceId;
    return deviceId ? select(state, { deviceId }) : undefined;
  };

const selectLinkedCategory = ofDevice(deviceCategoryIdSelector);
/** The kind of the linked appliance, or else of the recipe's first. */
export const selectApplianceCategory = (state: RootState): string | undefined =>
  selectLinkedCategory(state) || selectSupportedCategories(state)[0];

// The recipes that the user keeps

export const selectCustomRecipes = (state: RootState) => selectGuidedCookingV2(state).customRecipes;
export const selectAddCustomRecipeState = (state: RootState) =>
  selectGuidedCookingV2(state).addCustomRecipeState;

const readEntry = ([recipeId, { recipe }]: [string, CustomRecipeEntry]) => ({
  recipeId,
  recipe: readRecipe(recipe),
});
/** Those of the person, the newest first. One without steps can only be deleted. */
export const selectKeptRecipes = createSelector([selectCustomRecipes, userIdSelector], (entries, user) =>
  Object.entries(entries)
    .filter(([, { userId = user }]) => userId === user)
    .sort(([, one], [, other]) => other.createdAt - one.createdAt)
    .map(readEntry),
);
/** Those that can be played. */
export const selectCustomRecipesWithIds = createSelector([selectKeptRecipes], (entries) =>
  entries.filter(({ recipe }) => flattenSteps(recipe).length > 0),
);
