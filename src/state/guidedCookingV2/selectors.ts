/*
 * Derives what the views of a guided recipe need from the stored session, the view index and the
 * saved recipes. Most selectors follow one path: the session's document is normalized, flattened
 * into a numbered list of steps, and a step is then looked up by number. Two positions run side by
 * side: the current step number counts from 1, and the index of the step on screen counts from 0.
 * Without a session, the selectors fall back to empty or idle values, so callers needn't check for
 * one first.
 */
import { isDefined } from '@/base/isDefined';
import { createSelector } from '@/state/access/createSelector';
import { userIdSelector } from '@/state/auth/selectors';
import { deviceCategoryIdSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';
import { getDeviceCategory } from './categories';
import type { FlattenedStep, RecipeDocument, RecipeIngredient } from './document';
import { normalizeRecipe } from './normalizeRecipe';
import { START_COOK, shouldEndCookingSession } from './sessionEnd';
import { flattenSteps, getTimerId } from './steps';
import type { CustomRecipeEntry, GuidedCookingV2Timer } from './types';

type Select<Value> = (state: RootState) => Value;

/** Creates one selector for each argument and keeps it, so that a view gets the same selector in each render. */
export function memoizeByArgument<Argument, Value>(createFor: (argument: Argument) => Select<Value>) {
  // Entries stay for as long as the returned function exists, which suits small sets of arguments
  // such as step numbers. A `Map` compares objects by identity, so an object created anew for each
  // call would never find its selector again.
  const selectors = new Map<Argument, Select<Value>>();
  return (argument: Argument): Select<Value> => {
    const known = selectors.get(argument) ?? createFor(argument);
    selectors.set(argument, known);
    return known;
  };
}

/**
 * Shared fallbacks. A new array or object in each call would look like a change to whatever
 * compares results by reference. Nothing may modify them, because all callers get the same ones.
 */
const NO_STEPS: FlattenedStep[] = [];
const NO_INGREDIENTS: RecipeIngredient[] = [];
const NO_TIMERS: Record<string, GuidedCookingV2Timer> = {};

/**
 * The state key starts with a capital letter, unlike the slice's name `guidedCookingV2`, which
 * only prefixes the action types.
 */
export const selectGuidedCookingV2 = (state: RootState) => state.GuidedCookingV2;

export const selectSession = (state: RootState) => selectGuidedCookingV2(state).session;
export const selectCurrentViewIndex = (state: RootState) => selectGuidedCookingV2(state).currentViewIndex;
export const selectIsLoading = (state: RootState) => selectGuidedCookingV2(state).isLoading;
export const selectError = (state: RootState) => selectGuidedCookingV2(state).error;

/**
 * A finished recipe keeps its session with the status 'completed' until `endSessionComplete`
 * removes it. Only then does this return 'idle'.
 */
export const selectSessionStatus = (state: RootState) => selectSession(state)?.status ?? 'idle';
export const selectIsSessionActive = (state: RootState) => selectSessionStatus(state) === 'active';

export function selectRecipe(state: RootState): RecipeDocument | undefined {
  const recipe = selectSession(state)?.recipe;
  // The session stores the document as it was given, so it must be read through `normalizeRecipe`
  // before its fields are used. Repeated reads of the same document return the same object, which
  // keeps the memoized selectors below from recalculating.
  return recipe && normalizeRecipe(recipe);
}

export function selectFlattenedSteps(state: RootState): FlattenedStep[] {
  const recipe = selectRecipe(state);
  return recipe ? flattenSteps(recipe) : NO_STEPS;
}
export const selectInstructions = selectFlattenedSteps;
export const selectTotalSteps = (state: RootState) => selectFlattenedSteps(state).length;

/**
 * Relies on the flattened steps being numbered 1, 2, 3 and so on, so that step 3 is at position 2.
 * A number below 1 or past the end gives undefined, which is how `selectNextStep` shows that the
 * current step is the last.
 */
export const findDocumentStep = (state: RootState, stepNumber: number): FlattenedStep | undefined =>
  selectFlattenedSteps(state)[stepNumber - 1];

/**
 * Categories of the appliances that the recipe uses, in order of their first use. The hub of a probe isn't included.
 */
export const selectSupportedCategories = createSelector([selectFlattenedSteps], (steps) => {
  const categories = steps.map((step) => getDeviceCategory(step.appliance_instruction?.device_category));
  // A `Set` keeps the order of insertion, so the first category is that of the first step with a
  // known one. `selectApplianceCategory` uses it while no appliance is linked.
  return [...new Set(categories.filter(isDefined))];
});

export const selectRecipeHasAnyProbeInstruction = (state: RootState) =>
  selectFlattenedSteps(state).some((step) => step.probe_instruction);
export const selectRecipeHasAnyApplianceInstruction = (state: RootState) =>
  selectFlattenedSteps(state).some((step) => step.appliance_instruction);
/** Whether the recipe needs no appliance except a probe with its hub. */
export const selectIsTV12OnlyRecipe = (state: RootState) =>
  selectRecipeHasAnyProbeInstruction(state) && !selectRecipeHasAnyApplianceInstruction(state);

export const selectProbeStartCookStep = (state: RootState) =>
  selectFlattenedSteps(state).find((step) => step.probe_instruction?.instruction_type === START_COOK);

export const selectCurrentStepNumber = (state: RootState) => selectSession(state)?.currentStepNumber ?? 1;
export const selectCurrentStep = (state: RootState) =>
  findDocumentStep(state, selectCurrentStepNumber(state));
export const selectNextStep = (state: RootState) =>
  findDocumentStep(state, selectCurrentStepNumber(state) + 1);

export const selectCurrentApplianceInstruction = (state: RootState) =>
  selectCurrentStep(state)?.appliance_instruction;

export const selectCurrentStepProbeInstruction = (state: RootState) =>
  selectCurrentStep(state)?.probe_instruction;

export const selectCurrentStepInstruction = (state: RootState) => selectCurrentStep(state)?.step_instruction;

export function selectShouldEndCookingSessionOnAdvance(state: RootState): boolean {
  const step = selectCurrentStep(state);
  // On the last step, the next step is undefined, and `shouldEndCookingSession` then returns true.
  // Without a current step there is nothing to end.
  return !!step && shouldEndCookingSession(step, selectNextStep(state), selectFlattenedSteps(state));
}

// The viewed step is the one on screen, which may differ from the current step.

export const selectViewedStep = (state: RootState) =>
  findDocumentStep(state, selectCurrentViewIndex(state) + 1);
export const selectViewedApplianceInstruction = (state: RootState) =>
  selectViewedStep(state)?.appliance_instruction;

/** Position of the rack at which the oven shows a light, so that the user puts the food there. */
export function selectViewedStepRackPositionForLED(state: RootState): string | undefined {
  const instruction = selectViewedApplianceInstruction(state);
  return instruction?.function_code === 'set_rack_led' ? instruction.parameters?.rack_position : undefined;
}

export const selectViewedStepProbeInstruction = (state: RootState) =>
  selectViewedStep(state)?.probe_instruction;
export const selectViewedStepHasProbeInstruction = (state: RootState) =>
  !!selectViewedStepProbeInstruction(state);

/**
 * Each call creates a new selector, so call this once at module level, as below, and not during a
 * render.
 */
export const createProbeStepTypeSelector = (type: string) => (state: RootState) =>
  selectViewedStepProbeInstruction(state)?.instruction_type === type;
export const selectViewedStepIsProbeStartCook = createProbeStepTypeSelector(START_COOK);

export const selectViewedStepInstruction = (state: RootState) => selectViewedStep(state)?.step_instruction;

export const selectIngredients = (state: RootState) =>
  selectRecipe(state)?.['torvel:ingredients'] ?? NO_INGREDIENTS;

/** Numbers of the steps that use each ingredient, keyed by ingredient id. */
export const selectIngredientStepMap = createSelector([selectFlattenedSteps], (steps) => {
  const map = new Map<string, number[]>();
  for (const { step_number, ingredient_ids } of steps) {
    // The `Set` counts an ingredient once for each step, even if the step lists it twice. With
    // salt listed twice in step 1 and once in step 3, its entry is [1, 3], in ascending order.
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

/**
 * Memoized because of the fallback: a plain selector would return a new empty array in each call
 * without a session.
 */
export const selectStepProgress = createSelector([selectSession], (session) => session?.stepProgress ?? []);
/**
 * Can change back to false, because `repeatStep` clears the mark when an appliance has lost its
 * cook.
 */
export const selectIsStepCompleted = memoizeByArgument(
  (stepNumber: number) => (state: RootState) =>
    selectStepProgress(state).some((entry) => entry.stepNumber === stepNumber && entry.completed),
);

/**
 * Keyed by timer id, not by step number. Steps without a positive duration have no entry, so the
 * selectors of a step's timer return undefined for them.
 */
export const selectTimers = (state: RootState) => selectSession(state)?.timers ?? NO_TIMERS;
export const selectStepTimer = memoizeByArgument(
  (stepNumber: number) =>
    (state: RootState): GuidedCookingV2Timer | undefined =>
      selectTimers(state)[getTimerId(stepNumber)],
);
export const selectCurrentStepTimer = (state: RootState) =>
  selectStepTimer(selectCurrentStepNumber(state))(state);
/**
 * The view index counts from 0 and timers belong to step numbers, hence the added 1.
 */
export const selectViewedStepTimer = (state: RootState) =>
  selectStepTimer(selectCurrentViewIndex(state) + 1)(state);

/** The running timer, or else a paused one. */
export function selectActiveTimer(state: RootState): GuidedCookingV2Timer | undefined {
  // Several timers can run at once. The first one in the order of the object's keys is then
  // returned, and idle or finished timers never are.
  const timers = Object.values(selectTimers(state));
  return (
    timers.find(({ status }) => status === 'running') ?? timers.find(({ status }) => status === 'paused')
  );
}

export const selectConnectedDevice = (state: RootState) => selectSession(state)?.connectedDevice;
export const selectIsDeviceConnected = (state: RootState) =>
  selectConnectedDevice(state)?.connectionStatus === 'connected';
/**
 * Returns 'idle' both when no appliance is linked and when a linked one isn't cooking. Use
 * `selectIsDeviceConnected` to tell these apart.
 */
export const selectDeviceCookingStatus = (state: RootState) =>
  selectConnectedDevice(state)?.cookingStatus ?? 'idle';
export const selectIsDeviceCooking = (state: RootState) =>
  ['cooking', 'preheating'].includes(selectDeviceCookingStatus(state));
/**
 * Whether the current step's cook was sent to the appliance. Reset when the recipe advances, so that one command
 * advances the recipe only once.
 */
export const selectHasSentCookCommand = (state: RootState) =>
  selectConnectedDevice(state)?.hasSentCookCommand ?? false;
export const selectSelectedProbe = (state: RootState) => selectConnectedDevice(state)?.selectedProbe;
export const selectProbeSettings = (state: RootState) => selectConnectedDevice(state)?.probeSettings;
export const selectIsProbeCooking = (state: RootState) =>
  selectConnectedDevice(state)?.isProbeCooking ?? false;

/**
 * Adapts a selector that needs a `deviceId` to the appliance linked to the session. The given
 * selector isn't called while none is linked.
 */
export const forConnectedDevice =
  <Value>(select: (state: RootState, props: { deviceId: string }) => Value) =>
  (state: RootState): Value | undefined => {
    const deviceId = selectConnectedDevice(state)?.deviceId;
    return deviceId ? select(state, { deviceId }) : undefined;
  };

const selectLinkedCategory = forConnectedDevice(deviceCategoryIdSelector);
/** Category of the linked appliance, or else of the first one that the recipe uses. */
export const selectApplianceCategory = (state: RootState): string | undefined =>
  selectLinkedCategory(state) || selectSupportedCategories(state)[0];

/**
 * Can include recipes of other accounts. An entry has no `userId` until `assignCustomRecipes` sets
 * it at sign-out, and until then `selectSavedRecipes` shows it to the current user. Lists for the
 * user should therefore read that selector and not this one.
 */
export const selectCustomRecipes = (state: RootState) => selectGuidedCookingV2(state).customRecipes;
export const selectAddCustomRecipeState = (state: RootState) =>
  selectGuidedCookingV2(state).addCustomRecipeState;

const readEntry = ([recipeId, { recipe }]: [string, CustomRecipeEntry]) => ({
  recipeId,
  recipe: normalizeRecipe(recipe),
});
/** The user's saved recipes, the newest first. This includes recipes without steps, which can only be deleted. */
export const selectSavedRecipes = createSelector([selectCustomRecipes, userIdSelector], (entries, user) =>
  Object.entries(entries)
    .filter(([, { userId = user }]) => userId === user)
    .sort(([, one], [, other]) => other.createdAt - one.createdAt)
    .map(readEntry),
);
/** The saved recipes that have steps and can therefore be cooked. */
export const selectCustomRecipesWithIds = createSelector([selectSavedRecipes], (entries) =>
  entries.filter(({ recipe }) => flattenSteps(recipe).length > 0),
);
