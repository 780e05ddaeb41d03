import type { GuidedRequest } from '@/state/guidedCooking/actions';
import { getCommandObjTypes } from '@/state/guidedCooking/lookups';
import {
  GUIDED_COOKING_COMMAND_TYPE,
  GUIDED_COOKING_THERMOMETER_COMMANDS,
} from '@/state/guidedCooking/model';
import { getFirstStepOfNextSection } from '@/state/guidedCooking/steps';
import type { RecipeStep } from '@/state/recipe/types';

type Mark = GuidedRequest<'markAsComplete'>;

/** What is done of a recipe once a step is marked. */
export const markProgress = (progress: readonly boolean[], mark: Mark): boolean[] =>
  progress.map((isDone, index) => {
    if (index < mark.index) return isDone || !!mark.completeOlderSteps;
    if (index === mark.index && mark.completeCurrentStep && !mark.isMagicStackButtonPress) return true;
    return isDone && !mark.voidNewerSteps;
  });

interface Step {
  recipeSteps: readonly RecipeStep[] | undefined;
  index: number;
}

const { SMART, SMART_WAIT } = GUIDED_COOKING_COMMAND_TYPE;
export const startsCook = ({ actions = [] }: RecipeStep) =>
  actions.some(
    ({ command }) =>
      command === GUIDED_COOKING_THERMOMETER_COMMANDS.START_SESSION ||
      getCommandObjTypes(command) === SMART ||
      getCommandObjTypes(command) === SMART_WAIT,
  );

const endsSection = ({ recipeSteps, index }: Step) =>
  getFirstStepOfNextSection({ recipeSteps, index }) === index + 1;

/** Whether the section before the step ended with the start of a cook, which then still runs. */
export function isCookLeftOver({ recipeSteps, index }: Step): boolean {
  const previous = recipeSteps?.[index - 1];
  return !!previous && startsCook(previous) && endsSection({ recipeSteps, index: index - 1 });
}

/** Whether the appliance stops with a mark: a section's cook ends with its section, and a jump ends any. */
export function endsCook({ recipeSteps }: Pick<Step, 'recipeSteps'>, mark: Mark): boolean {
  if (mark.completeOlderSteps || mark.isMagicStackButtonPress) return true;
  const step = { recipeSteps, index: mark.index };
  return !mark.hasJustBegun && (endsSection(step) || isCookLeftOver(step));
}
