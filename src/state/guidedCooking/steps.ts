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

export const findAction = (actions: Actions, wanted: string) =>
  actions?.find(({ command }) => command === wanted);

export const getIsPressureCookingStep = ({ currentStepActions }: ForActions): boolean =>
  !!findAction(currentStepActions, COMMANDS.PRESSURE);

export const getIsSearSauteStep = ({ currentStepActions }: ForActions): boolean =>
  !!findAction(currentStepActions, COMMANDS.SEAR_SAUTE);

/** Whether a step sets the doneness; with `ignoreOnlyOneDonenessOption`, whether it asks somebody for it. */
export function getIsSetDonenessStep({
  currentStepActions,
  ignoreOnlyOneDonenessOption = false,
}: ForActions & { ignoreOnlyOneDonenessOption?: boolean }): boolean {
  const action = findAction(currentStepActions, SectionActionCommandEnum.SetDoneness);
  return !!action && (!ignoreOnlyOneDonenessOption || (action.properties?.doneness_list?.length ?? 0) > 1);
}

interface InSection {
  /** The positions of the section's steps, one after the other. */
  currentSectionSteps: readonly number[] | undefined;
  recipeSteps: readonly RecipeStep[] | undefined;
  /** The step that is asked about, from 0. */
  index?: number;
}

/** The step of a section that sears, from 0; -1 without one, and once a later step has stopped the pan. */
export function getInSectionSearSauteIndex({
  currentSectionSteps = [],
  recipeSteps = [],
  index: at = 0,
}: InSection): number {
  const getActions = (index: number) => recipeSteps[index]?.actions;
  const stoppedAt = currentSectionSteps.findLast(
    (index) => index < at && findAction(getActions(index), COMMANDS.STOP_DEVICE),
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

/** The first step after `index` that belongs to another section; -1 when the recipe ends first. */
export function getFirstStepOfNextSection({ recipeSteps = [], index }: InRecipe): number {
  const sectionId = recipeSteps[index]?.section_id;
  if (!sectionId) return -1;
  return recipeSteps.findIndex((step, position) => position > index && step.section_id !== sectionId);
}

/** Steps name their section by either of its ids. */
export function getSectionByRecipeStep(
  step: RecipeStep | undefined,
  sections: readonly RecipeSection[] | undefined,
): RecipeSection | undefined {
  const id = step?.section_id;
  return id
    ? sections?.find((section) => section.section_recipe_id === id || section.section_id === id)
    : undefined;
}

/** The step after the last one that is done, from 0; it stays on the last step. */
export const getProgressIndex = ({ recipeProgress }: { recipeProgress: readonly boolean[] }): number =>
  Math.max(0, Math.min(recipeProgress.lastIndexOf(true) + 1, recipeProgress.length - 1));
