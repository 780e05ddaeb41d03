import type { GuidedRequest } from '@/state/guidedCooking/actions';
import { GUIDED_COOKING_COMMANDS, GUIDED_COOKING_THERMOMETER_COMMANDS } from '@/state/guidedCooking/model';
import { findAction, getFirstStepOfNextSection } from '@/state/guidedCooking/steps';
import type { RecipeStep } from '@/state/recipe/types';
import { isApplianceStart } from './stepPlan';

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

export const startsCook = ({ actions = [] }: RecipeStep) =>
  actions.some(
    (action) =>
      action.command === GUIDED_COOKING_THERMOMETER_COMMANDS.START_SESSION || isApplianceStart(action),
  );

const endsSection = ({ recipeSteps, index }: Step) =>
  getFirstStepOfNextSection({ recipeSteps, index }) === index + 1;

/** Whether a cook of the steps before is over with this one: it says so, or the section before ended with the cook's start. */
export function isCookLeftOver({ recipeSteps, index }: Step): boolean {
  if (findAction(recipeSteps?.[index]?.actions, GUIDED_COOKING_COMMANDS.STOP_DEVICE)) return true;
  const previous = recipeSteps?.[index - 1];
  return !!previous && startsCook(previous) && endsSection({ recipeSteps, index: index - 1 });
}

/** Whether the appliance stops with a mark: a section's cook ends with its section, and a jump ends any. */
export function endsCook({ recipeSteps }: Pick<Step, 'recipeSteps'>, mark: Mark): boolean {
  if (mark.completeOlderSteps || mark.isMagicStackButtonPress) return true;
  const step = { recipeSteps, index: mark.index };
  return mark.keeps !== 'cook' && (endsSection(step) || isCookLeftOver(step));
}
