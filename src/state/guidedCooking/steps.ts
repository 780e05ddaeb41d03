import type { RecipeSection, RecipeStep } from '@/state/recipe/types';
import {
  GUIDED_COOKING_COMMANDS as COMMANDS,
  type GuidedStepAction,
  SectionActionCommandEnum,
} from './model';

type Actions = readonly GuidedStepAction[] | undefined;
interface ForActions {
  currentStepActions: Actions;
}

export const findStepAction = (actions: Actions, wantedCommand: string) =>
  actions?.find(({ command }) => command === wantedCommand);

export const getIsPressureCookingStep = ({ currentStepActions }: ForActions): boolean =>
  !!findStepAction(currentStepActions, COMMANDS.PRESSURE);

export const getIsSearSauteStep = ({ currentStepActions }: ForActions): boolean =>
  !!findStepAction(currentStepActions, COMMANDS.SEAR_SAUTE);

/**
 * Whether a step sets the doneness. With `ignoreOnlyOneDonenessOption`, steps that offer only one level don't count.
 */
export function getIsSetDonenessStep({
  currentStepActions,
  ignoreOnlyOneDonenessOption = false,
}: ForActions & { ignoreOnlyOneDonenessOption?: boolean }): boolean {
  const action = findStepAction(currentStepActions, SectionActionCommandEnum.SetDoneness);
  return !!action && (!ignoreOnlyOneDonenessOption || (action.properties?.doneness_list?.length ?? 0) > 1);
}

interface InSection {
  /** Indexes of the section's steps, in order. */
  currentSectionSteps: readonly number[] | undefined;
  recipeSteps: readonly RecipeStep[] | undefined;
  /** Only steps before this index can have stopped the cooker. */
  index?: number;
}

/**
 * Index of the section's sear or sauté step. -1 if there is none, or if a later step before `index` has stopped the
 * cooker.
 */
export function getInSectionSearSauteIndex({
  currentSectionSteps = [],
  recipeSteps = [],
  index: at = 0,
}: InSection): number {
  const getActions = (index: number) => recipeSteps[index]?.actions;
  const stoppedAt = currentSectionSteps.findLast(
    (index) => index < at && findStepAction(getActions(index), COMMANDS.STOP_DEVICE),
  );
  const isHot = (index: number) => stoppedAt === undefined || index > stoppedAt;
  return (
    currentSectionSteps.find(
      (index) => isHot(index) && getIsSearSauteStep({ currentStepActions: getActions(index) }),
    ) ?? -1
  );
}

interface InRecipe {
  recipeSteps: readonly RecipeStep[] | undefined;
  index: number;
}

/** Index of the first step after `index` that belongs to another section. -1 if the recipe ends first. */
export function getFirstStepOfNextSection({ recipeSteps = [], index }: InRecipe): number {
  const sectionId = recipeSteps[index]?.section_id;
  if (!sectionId) return -1;
  return recipeSteps.findIndex((step, position) => position > index && step.section_id !== sectionId);
}

/** Returns a step's section. Steps may refer to either id of the section. */
export function getSectionByRecipeStep(
  step: RecipeStep | undefined,
  sections: readonly RecipeSection[] | undefined,
): RecipeSection | undefined {
  const id = step?.section_id;
  return id
    ? sections?.find((section) => section.section_recipe_id === id || section.section_id === id)
    : undefined;
}

/** Index of the current step: the one after the last completed step. Once the recipe is finished, its last step. */
export const getProgressIndex = ({ recipeProgress }: { recipeProgress: readonly boolean[] }): number =>
  Math.max(0, Math.min(recipeProgress.lastIndexOf(true) + 1, recipeProgress.length - 1));
