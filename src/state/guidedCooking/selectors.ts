/*
 * Derives from the store what guided cooking shows and decides, and changes nothing itself. Most
 * lookups follow one path: a recipe id leads to a guided id, that to the session, and the session
 * to its recipe, progress and connected appliance. Selectors for a step add the step's index in
 * the recipe, and those for a section start from the step and find the section it belongs to.
 * Questions about an oven function instead search the recipe's sections and steps for the
 * function's id. Data that isn't there usually comes out as undefined, false or an empty value, so
 * callers can ask before a session exists.
 */
import { DeviceModelCategoryMap, smartToafTypes } from '@/base/catalogue/appliances';
import { createSelector } from '@/state/access/createSelector';
import { fieldSelectorsOf, withDefault } from '@/state/access/fieldSelectors';
import type { PromiseState } from '@/state/access/promiseState';
import { getRecipeModelNumbers } from '@/state/recipe/models';
import type { Recipe, RecipeCommand, RecipeSection } from '@/state/recipe/types';
import type { RootState } from '@/state/slices';
import { createIngredientStepList, createScaleIngredients } from './ingredients';
import {
  GUIDED_COOKING_COMMANDS,
  GUIDED_COOKING_THERMOMETER_COMMANDS,
  GUIDED_COOKING_TIMER_COMMANDS,
  type GuidedStepAction,
  LINK_FROM_SECTION_DEVICES,
  LINK_FROM_START_DEVICES,
  MAGIC_STACK_COOKING_COMMANDS,
  SectionActionCommandEnum,
  SectionConditionCodeEnum,
  SectionPropertiesConditionEnum,
  StepActionCommandEnum,
} from './model';
import {
  findStepAction,
  getInSectionSearSauteIndex,
  getIsPressureCookingStep,
  getIsSetDonenessStep,
  getProgressIndex,
  getSectionByRecipeStep,
} from './steps';
import {
  type GuidedConnectedDevice,
  type GuidedCookingState,
  type GuidedRequestKey,
  type GuidedSession,
  getTargetKey,
  type RequestTarget,
} from './types';

/** Identifies a recipe by one of its ids. `guidedId` takes precedence. */
interface ForRecipe {
  /**
   * Leads to a session only through `activeRecipes`, but also finds the recipe itself in
   * `recipesById`.
   */
  recipeId?: string;
  /**
   * Key of the session in `guidedSessions`. It works even if the recipe has no entry in
   * `activeRecipes`.
   */
  guidedId?: string;
}
/** `index` is the step's index in the recipe. */
interface ForStep extends ForRecipe {
  /**
   * Counts from 0, so the selectors compare it with undefined instead of testing whether it is
   * truthy. Otherwise the first step would be taken for a missing one.
   */
  index?: number;
}

/**
 * Creates a selector for the state of one kind of request. It returns the latest request for the given recipe or
 * appliance, or the latest request for any of them if none is given.
 */
export const createRequestStateSelector =
  (key: GuidedRequestKey) =>
  ({ GuidedCooking }: RootState, target: RequestTarget = {}): PromiseState | undefined => {
    const request = GuidedCooking[key];
    const own = getTargetKey(GuidedCooking, target);
    // A target with a key but without a request of its own gives undefined. It doesn't fall back
    // to the latest request, because one recipe would then look busy or failed on account of
    // another.
    return own ? request?.byTarget?.[own] : request;
  };
/**
 * Builds the underlying selector once for each key. The result is a plain boolean, so a request
 * that was never made counts as not loading.
 */
const isLoading = (key: GuidedRequestKey) => {
  const select = createRequestStateSelector(key);
  return (state: RootState, target?: RequestTarget): boolean => !!select(state, target)?.loading;
};

export const cancelDeviceLoadingSelector = isLoading('cancelDeviceState');
export const createGuidedSessionLoadingSelector = isLoading('createGuidedSessionState');
export const deleteGuidedSessionLoadingSelector = isLoading('deleteGuidedSessionState');
export const markAsCompleteStateSelector = createRequestStateSelector('markAsCompleteState');
export const markAsCompleteLoadingSelector = isLoading('markAsCompleteState');
export const linkDeviceLoadingSelector = isLoading('linkDeviceState');
export const skipStageLoadingSelector = isLoading('skipStage');
export const startDeviceStateSelector = createRequestStateSelector('startDeviceState');
export const startDeviceLoadingSelector = isLoading('startDeviceState');
export const onStartDeviceCompletionLoadingSelector = isLoading('onStartDeviceCompletionState');
export const handleStepActionsStateSelector = createRequestStateSelector('handleStepActionsState');
export const handleStepActionsLoadingSelector = isLoading('handleStepActionsState');
export const pauseDeviceStateSelector = createRequestStateSelector('pauseDeviceState');
export const resumeDeviceStateSelector = createRequestStateSelector('resumeDeviceState');

/**
 * The slice is the same for every recipe, so these selectors need no props. That is why the props
 * type is `unknown`, and why `page` passes undefined for it. The cast in `page` ties the result to
 * the type of the named field.
 */
const slice = fieldSelectorsOf<RootState, unknown, GuidedCookingState>(({ GuidedCooking }) => GuidedCooking);
export const page = <Name extends keyof GuidedCookingState>(name: Name) => {
  const select = slice(name);
  return (state: RootState) => select(state, undefined) as GuidedCookingState[Name];
};

export const foregroundRecipeIdSelector = page('foregroundRecipeId');
export const ingredientVideoSourceSelector = page('ingredientVideoSource');
export const inKeepWarmModeSelector = page('inKeepWarmMode');
export const magicStackGuidedIdSelector = page('magicStackGuidedId');
export const openModalUpdateRequestSelector = page('openModalUpdateRequest');
export const snapCarouselUpdateRequestSelector = page('snapCarouselUpdateRequest');
export const showSendButtonUpdateRequestSelector = page('showSendButtonUpdateRequest');
export const donenessDrawerUpdateRequestSelector = page('donenessDrawerUpdateRequest');

export const guidedSessionsSelector = page('guidedSessions');
/**
 * `Object.values` builds a new array at each run, even if no recipe has changed. The derivation
 * therefore goes through `createSelector` with the `activeRecipes` object as its input.
 */
export const activeRecipesArraySelector = createSelector([page('activeRecipes')], (recipes) =>
  Object.values(recipes),
);

export const isRecipeActiveSelector = ({ GuidedCooking }: RootState, { recipeId = '' }: ForRecipe): boolean =>
  !!GuidedCooking.activeRecipes[recipeId];

/**
 * An empty `guidedId` counts as none, so `{ guidedId: '', recipeId: 'soup' }` still gives the id
 * that `activeRecipes` holds for soup. A given `guidedId` is returned without checking that its
 * session exists; `guidedSessionSelector` then gives undefined. A recipe that isn't active gives
 * an empty string.
 */
export const guidedIdSelector = ({ GuidedCooking }: RootState, { recipeId, guidedId }: ForRecipe): string =>
  guidedId || (GuidedCooking.activeRecipes[recipeId ?? '']?.guidedId ?? '');

/**
 * The selectors for sessions, appliances and recipes build on this lookup, so a change in how a
 * session is found reaches nearly all of them.
 */
export const guidedSessionSelector = (state: RootState, props: ForRecipe): GuidedSession | undefined =>
  state.GuidedCooking.guidedSessions[guidedIdSelector(state, props)];

const session = fieldSelectorsOf(guidedSessionSelector);
export const guidedCookingProgressSelector = session('progress');
export const lastMarkedCompleteSelector = session('lastMarkedComplete');
export const interruptedStepSelector = session('lostStep');
export const interruptionOutcomeSelector = session('lostBy');
export const endedCookSelector = session('endedCook');
export const ovenFunctionIdSelector = session('ovenFunctionId');
/**
 * Has a default so that callers can count on a number before there is a session.
 */
export const failedDeleteAttemptsSelector = withDefault(session('failedDeleteAttempts'), 0);
export const guidedCookingDeviceTypesSelector = session('deviceTypes');
/** Whether the recipe uses an oven. Such recipes have their own rules for advancing. */
export const isOvenRecipeSelector = (state: RootState, props: ForRecipe): boolean =>
  !!guidedCookingDeviceTypesSelector(state, props)?.some((model) => smartToafTypes.includes(model));
/** Timer ids by step index. */
export const guidedSessionTimerIdsSelector = session('timers');

/** Index of the recipe's current step. */
export const progressIndexSelector = (state: RootState, props: ForRecipe): number =>
  getProgressIndex({ recipeProgress: guidedCookingProgressSelector(state, props) ?? [] });

/**
 * Looks only at the last entry of the progress, so `[false, false, true]` counts as finished
 * although earlier steps aren't marked. Without a session, or with an empty progress, the recipe
 * isn't finished.
 */
export const isRecipeFinishedSelector = (state: RootState, props: ForRecipe): boolean =>
  !!guidedCookingProgressSelector(state, props)?.at(-1);

/**
 * Takes the first entry and ignores further ones. `Object.values` lists integer-like keys in
 * ascending order and other string keys in the order of insertion, so "first" doesn't always mean
 * the appliance that was connected first.
 */
export const connectedDeviceSelector = (
  state: RootState,
  props: ForRecipe,
): GuidedConnectedDevice | undefined =>
  Object.values(guidedSessionSelector(state, props)?.connectedDevices ?? {})[0];

const connected = fieldSelectorsOf(connectedDeviceSelector);
export const isLinkedToGuidedCookingSelector = withDefault(connected('isLinkedToGuidedCooking'), false);
/** The address of the linked probe. */
export const subDeviceIdSelector = withDefault(connected('subDeviceId'), '');

/** The id of the recipe's cook. */
export const sessionIdSelector = (state: RootState, props: ForRecipe): string | undefined =>
  connected('sessionId')(state, props) || session('sessionId')(state, props);

/**
 * Undefined both when no appliance is connected and when the connected one isn't in
 * `uniqueDevices`. `hasAccessEndedSelector` tells these cases apart by checking the session's
 * `deviceId` as well.
 */
export const guidedCookingDeviceSelector = (state: RootState, props: ForRecipe) =>
  state.Device.uniqueDevices[connectedDeviceSelector(state, props)?.deviceId ?? ''];

/** Id of the appliance that cooks the recipe. Empty if there is none, or if the user can no longer access it. */
export const currentDeviceIdSelector = (state: RootState, props: ForRecipe): string =>
  guidedCookingDeviceSelector(state, props)?.device_id ?? '';

/** Whether the user has lost access to the appliance that cooks the recipe, because its owner no longer shares it. */
export const hasAccessEndedSelector = (state: RootState, props: ForRecipe): boolean =>
  !!connectedDeviceSelector(state, props)?.deviceId &&
  !guidedCookingDeviceSelector(state, props) &&
  !isRecipeFinishedSelector(state, props);

/**
 * The reverse of `connectedDeviceSelector`: it searches all sessions for the appliance, and checks
 * each connected device of a session, not only the first. If several sessions hold the appliance,
 * the first one found wins. The check of `deviceId` keeps an empty id from matching a device whose
 * own id is empty.
 */
export const recipeIdFromDeviceIdSelector = (state: RootState, { deviceId }: { deviceId: string }) =>
  Object.values(state.GuidedCooking.guidedSessions).find(({ connectedDevices = {} }) =>
    Object.values(connectedDevices).some((device) => !!deviceId && device.deviceId === deviceId),
  )?.recipeId;

export const recipesByIdSelector = (state: RootState) => state.Overview.recipesById;
export const recipeByIdSelector = (state: RootState, { recipeId = '' }: ForRecipe): Recipe | undefined =>
  recipesByIdSelector(state)[recipeId];

/** The recipe as it was when the user started it. Before that, the recipe as its page shows it. */
export const recipeSelector = (state: RootState, props: ForRecipe): Recipe | undefined =>
  guidedSessionSelector(state, props)?.recipe ?? recipeByIdSelector(state, props);

/**
 * These fields come from the session's recipe if it has one. Step indexes, progress and timers of
 * a running session therefore keep referring to the same steps, even if `recipesById` receives a
 * different recipe later.
 */
const recipe = fieldSelectorsOf(recipeSelector);
export const recipeNameSelector = recipe('name');
export const recipeDeviceUsedSelector = recipe('device_used');
export const recipeSectionsSelector = recipe('sections');
export const recipeStepsSelector = recipe('steps');
export const recipeIngredientsSelector = recipe('ingredients');

export const firstRecipeDeviceTypeSelector = (state: RootState, props: ForRecipe): string | undefined =>
  getRecipeModelNumbers(recipeSelector(state, props))[0];

/** Whether the user has no appliance that can cook the recipe. */
export const isWithoutApplianceSelector = (state: RootState, props: ForRecipe): boolean => {
  // A recipe without a model number, or with one that the map doesn't know, gives an undefined
  // category. No appliance that has a category matches it, so the selector then returns true.
  const categoryId = DeviceModelCategoryMap[firstRecipeDeviceTypeSelector(state, props) ?? ''];
  return !Object.values(state.Device.uniqueDevices).some(({ category_id }) => category_id === categoryId);
};

export const recipeStepSelector = (state: RootState, props: ForStep) =>
  props.index === undefined ? undefined : recipeStepsSelector(state, props)?.[props.index];
/**
 * At the last step, `index + 1` lies past the end of the array and the result is undefined. The
 * selectors for the next step handle that case with optional chaining.
 */
export const recipeNextStepSelector = (state: RootState, props: ForStep) =>
  props.index === undefined ? undefined : recipeStepsSelector(state, props)?.[props.index + 1];

const step = fieldSelectorsOf(recipeStepSelector);
export const recipeStepActionsSelector = step('actions');
export const recipeStepsActionsSelector = step('steps_actions');
export const recipeStepConditionsSelector = step('steps_conditions');
export const recipeStepActionSelector = (state: RootState, props: ForStep) =>
  recipeStepActionsSelector(state, props)?.[0];

/**
 * Builds a selector that is true as soon as `findStepAction` finds one of the commands among the
 * step's actions. The position of the action doesn't matter, unlike in `isMagicStackStepSelector`,
 * which reads only the first action.
 */
const hasAction =
  (...commands: string[]) =>
  (state: RootState, props: ForStep): boolean =>
    commands.some((command) => findStepAction(recipeStepActionsSelector(state, props), command));

export const isSmartStepSelector = (state: RootState, props: ForStep): boolean =>
  !!recipeStepSelector(state, props)?.smart;
/**
 * In a recipe with five steps this is true for index 4. While the recipe is missing, the length is
 * undefined and the result is false.
 */
export const isLastStepSelector = (state: RootState, props: ForStep): boolean =>
  props.index !== undefined && props.index + 1 === recipeStepsSelector(state, props)?.length;
export const isPressureCookingStepSelector = (state: RootState, props: ForStep): boolean =>
  getIsPressureCookingStep({ currentStepActions: recipeStepActionsSelector(state, props) });
/** Whether the user has to choose a doneness at this step. */
export const isSetDonenessStepSelector = (state: RootState, props: ForStep): boolean =>
  getIsSetDonenessStep({
    currentStepActions: recipeStepActionsSelector(state, props),
    ignoreOnlyOneDonenessOption: true,
  });
/** Whether a card shows the cooker's stage during the step. */
export const isMagicStackStepSelector = (state: RootState, props: ForStep): boolean =>
  MAGIC_STACK_COOKING_COMMANDS.includes(recipeStepActionSelector(state, props)?.command ?? '');
/**
 * The number of the timer distinguishes these steps: an `EXECUTE_TIMER` action without `timer_nr`
 * doesn't count. The comparison with undefined lets a `timer_nr` of 0 count as present.
 */
export const isOptionalTimerStepSelector = (state: RootState, props: ForStep): boolean =>
  !!recipeStepActionsSelector(state, props)?.some(
    ({ command, properties }) =>
      command === GUIDED_COOKING_TIMER_COMMANDS.EXECUTE_TIMER && properties?.timer_nr !== undefined,
  );
export const isTimerPauseableSelector = hasAction(
  GUIDED_COOKING_TIMER_COMMANDS.EXECUTE_TIMER,
  GUIDED_COOKING_COMMANDS.SEAR_SAUTE,
);
export const isSetCookingStateNotificationStepSelector = hasAction(
  GUIDED_COOKING_THERMOMETER_COMMANDS.SET_COOKING_STATE_NOTIFICATION,
);

/**
 * A section is found through one of its steps, so the section selectors take the index of a step,
 * not of a section.
 */
export const recipeSectionSelector = (state: RootState, props: ForStep) =>
  getSectionByRecipeStep(recipeStepSelector(state, props), recipeSectionsSelector(state, props));
export const recipeNextStepSectionSelector = (state: RootState, props: ForStep) =>
  getSectionByRecipeStep(recipeNextStepSelector(state, props), recipeSectionsSelector(state, props));
export const recipeNextStepSectionModelNumberSelector = fieldSelectorsOf(recipeNextStepSectionSelector)(
  'model_number',
);

export const section = fieldSelectorsOf(recipeSectionSelector);
export const recipeSectionModelNumberSelector = section('model_number');
/** Indexes of the section's steps. */
export const recipeSectionStepsSelector = section('steps');
export const recipeSectionConditionsSelector = section('sections_recipes_conditions');

/** Whether the step needs a linked appliance. Hubs are linked from their section on, others from the recipe's start. */
export const shouldBeLinkedToGuidedCookingSelector = (state: RootState, props: ForStep): boolean =>
  LINK_FROM_SECTION_DEVICES.includes(recipeSectionModelNumberSelector(state, props) ?? '') ||
  LINK_FROM_START_DEVICES.includes(recipeDeviceUsedSelector(state, props) ?? '');
/**
 * Whether to link the appliance of the next section early: that section uses an appliance, and the current one doesn't.
 */
export const shouldLookAheadLinkToGuidedCookingSelector = (state: RootState, props: ForStep): boolean =>
  !!recipeNextStepSectionModelNumberSelector(state, props) && !recipeSectionModelNumberSelector(state, props);

/**
 * `index` only picks the section here. What counts as previous depends on the recipe's progress,
 * not on the step being asked about. With section steps 3, 4 and 5 and a progress index of 5, the
 * result is 3 and 4, whichever of the three steps is passed.
 */
export const previousRecipeSectionStepIndexesSelector = createSelector(
  [recipeSectionStepsSelector, progressIndexSelector],
  (steps, progressIndex) => steps?.filter((index) => index < progressIndex),
);
/** The actions of the section's earlier steps. `properties.index` is the index of the action's step. */
export const allPreviousStepActionsInSectionSelector = createSelector(
  [recipeStepsSelector, previousRecipeSectionStepIndexesSelector],
  (steps, indexes) =>
    steps &&
    indexes?.flatMap((index) =>
      (steps[index]?.actions ?? []).map(
        (action): GuidedStepAction => ({ ...action, properties: { ...action.properties, index } }),
      ),
    ),
);
/**
 * Compares the section's last step with the recipe's current step, so the result is false while
 * the progress is elsewhere, even if `index` itself is the last step of the section.
 */
export const isLastStepIndexOfSectionSelector = (state: RootState, props: ForStep): boolean =>
  recipeSectionStepsSelector(state, props)?.at(-1) === progressIndexSelector(state, props);

/** Index of the section's sear or sauté step. -1 if it has none. */
export const inSectionSearSauteIndexSelector = (state: RootState, props: ForStep): number =>
  getInSectionSearSauteIndex({
    currentSectionSteps: recipeSectionStepsSelector(state, props),
    recipeSteps: recipeStepsSelector(state, props),
    index: props.index,
  });
/**
 * Compares with -1 because 0 is a valid index: the sear or sauté step can be the first of the
 * recipe.
 */
export const isSearSauteSectionSelector = (state: RootState, props: ForStep): boolean =>
  inSectionSearSauteIndexSelector(state, props) !== -1;

/**
 * Returns the command inside the `value` wrapper, not the wrapper itself. If a section holds the
 * same command more than once, the first one wins.
 */
const findSectionCommand = (recipeSection: RecipeSection | undefined, wantedCommand: string) =>
  recipeSection?.sections_recipes_actions?.find(({ value }) => value.command === wantedCommand)?.value;

export const isNextSectionEndCookingSelector = (state: RootState, props: ForStep): boolean =>
  !!findSectionCommand(recipeNextStepSectionSelector(state, props), SectionActionCommandEnum.EndCookingFunc);
/**
 * Goes by the commands of the whole section, so the answer is the same for each of its steps.
 * `isSetDonenessStepSelector` looks at the actions of the single step instead.
 */
export const isSetDonenessSectionSelector = (state: RootState, props: ForStep): boolean =>
  !!findSectionCommand(recipeSectionSelector(state, props), SectionActionCommandEnum.SetDoneness);

/**
 * Finds the settings by the step's section. `sectionCookingActionPropertiesByIdSelector` finds
 * them by the oven function, for callers that have no step at hand.
 */
export const sectionCookingActionPropertiesSelector = (state: RootState, props: ForStep) =>
  findSectionCommand(recipeSectionSelector(state, props), SectionActionCommandEnum.StartCookingFunc)
    ?.properties;
export const sectionStartConditionSelector = (state: RootState, props: ForStep) =>
  recipeSectionConditionsSelector(state, props)?.find(
    ({ value }) => value.code === SectionConditionCodeEnum.StartCondition,
  )?.value;

interface ForFunction extends ForRecipe {
  /**
   * Compared with `cooking_func_id` in section commands and step timers. Without it,
   * `findFunctionCommands` returns an empty list and `accumulatedCookingTimeSelector` returns
   * undefined.
   */
  cookingFuncId?: string;
}

/** The commands for an oven function in the first section that names the function. */
function findFunctionCommands(state: RootState, { cookingFuncId, ...props }: ForFunction): RecipeCommand[] {
  // Without this check, an undefined id would equal the missing `cooking_func_id` of commands that
  // name no function, and those would be returned as if they belonged together.
  if (!cookingFuncId) return [];
  for (const { sections_recipes_actions: actions = [] } of recipeSectionsSelector(state, props) ?? []) {
    const own = actions.filter(({ value }) => value.properties?.cooking_func_id === cookingFuncId);
    // Stops at the first section with a match, so commands of different sections are never mixed.
    // If the second section has two commands for the function and the third has one, the result is
    // the two from the second.
    if (own.length > 0) return own.map(({ value }) => value);
  }
  return [];
}

/**
 * Whether the cooking time of an oven function depends on the doneness. A doneness setting in a section that names no
 * function applies to all functions.
 */
export const hasDonenessSelector = (state: RootState, { cookingFuncId, ...props }: ForFunction): boolean =>
  !!recipeSectionsSelector(state, props)?.some((each) => {
    const own = findSectionCommand(each, SectionActionCommandEnum.StartCookingFunc)?.properties;
    // If a section starts function `a` and sets a doneness, the result is true for `a` and false
    // for `b`. If the section has no start command, or one without a function id, its doneness
    // counts for both.
    const isSameFunction = !own?.cooking_func_id || own.cooking_func_id === cookingFuncId;
    return isSameFunction && !!findSectionCommand(each, SectionActionCommandEnum.SetDoneness);
  });

/** The settings with which an oven function is started. */
export const sectionCookingActionPropertiesByIdSelector = (state: RootState, props: ForFunction) =>
  findStepAction(findFunctionCommands(state, props), SectionActionCommandEnum.StartCookingFunc)?.properties;

/**
 * The cooking method that has to finish preheating before the section starts. Undefined if the section doesn't wait for
 * that.
 */
export function sectionPreheatDoneCookingMethodSelector(state: RootState, props: ForStep) {
  // The empty object stands in for a missing condition, so that a section without a start
  // condition ends at the check below instead of failing here.
  const { condition, cooking_func_id: cookingFuncId } =
    sectionStartConditionSelector(state, props)?.properties ?? {};
  if (condition !== SectionPropertiesConditionEnum.PreheatDone) return undefined;
  // Searches the sections from the start of the recipe, not just the waiting one, because the
  // function named in the condition may belong to an earlier section.
  return findFunctionCommands(state, { ...props, cookingFuncId })[0]?.properties?.cooking_method;
}

/** Total cooking time of an oven function, in seconds. With `before`, only the steps before that index are counted. */
export const accumulatedCookingTimeSelector = (
  state: RootState,
  props: ForFunction & { before?: number },
): number | undefined =>
  props.cookingFuncId
    ? recipeStepsSelector(state, props)
        ?.slice(0, props.before)
        .reduce((sum, { steps_actions: actions = [] }) => {
          // Counts at most one timer for each step, the first `CookingTimer` of this function.
          // Timers of other functions and plain `Timer` actions add nothing.
          const timer = actions.find(
            ({ value: { command, properties } }) =>
              command === StepActionCommandEnum.CookingTimer &&
              properties?.cooking_func_id === props.cookingFuncId,
          );
          // A step without a matching timer or duration adds 0. Steps with 600, none and 300
          // seconds give 900, and with `before: 2` they give 600. A `before` of 0 gives 0, while
          // leaving it out counts all steps, because `slice` then runs to the end.
          return sum + (timer?.value.properties?.duration || 0);
        }, 0)
    : undefined;

/**
 * An action counts as a timer only if it has an id and a duration other than 0, so that there is
 * something to count down. An id of 0 is accepted, hence the comparison with undefined.
 */
const findStepTimer = (command: string) => (state: RootState, props: ForStep) =>
  recipeStepsActionsSelector(state, props)?.find(
    ({ value }) =>
      value.command === command && value.properties?.timer_id !== undefined && !!value.properties.duration,
  );
export const timerStepActionSelector = findStepTimer(StepActionCommandEnum.Timer);
export const cookingTimerStepActionSelector = findStepTimer(StepActionCommandEnum.CookingTimer);
export const isTimerStepSelector = (state: RootState, props: ForStep): boolean =>
  !!timerStepActionSelector(state, props);
export const isCookingTimerStepSelector = (state: RootState, props: ForStep): boolean =>
  !!cookingTimerStepActionSelector(state, props);
/**
 * Widened to strings because `includes` on the enum's own type would reject the plain string of a
 * command.
 */
const timerCommands: readonly string[] = Object.values(StepActionCommandEnum);
/**
 * The first timer action of the next step decides alone; a later one with `auto_start` has no
 * effect. Unlike `findStepTimer`, this doesn't require an id or a duration. The comparison with
 * `true` turns a missing step, timer or setting into false.
 */
export const isNextTimerAutoStartSelector = (state: RootState, props: ForStep): boolean =>
  recipeNextStepSelector(state, props)?.steps_actions?.find(({ value }) =>
    timerCommands.includes(value.command),
  )?.value.properties?.timer_properties?.auto_start === true;

/**
 * Stays undefined until both the steps and the ingredients are there, so callers can tell a
 * missing recipe from a list without entries.
 */
export const ingredientsStepsSelector = createSelector(
  [recipeStepsSelector, recipeIngredientsSelector],
  (steps, ingredients) => steps && ingredients && createIngredientStepList({ steps, ingredients }),
);
export const scaleIngredientsSelector = createSelector(
  [recipeStepSelector, recipeIngredientsSelector],
  (recipeStep, ingredients) =>
    recipeStep && ingredients && createScaleIngredients({ step: recipeStep, ingredients }),
);
/**
 * Both a missing list and an empty one count as having no scale.
 */
export const hasScaleSelector = (state: RootState, props: ForStep): boolean =>
  !!scaleIngredientsSelector(state, props)?.length;
