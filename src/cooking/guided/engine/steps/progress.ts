import type { GuidedRequest } from '@/state/guidedCooking/actions';
import { GUIDED_COOKING_COMMANDS, GUIDED_COOKING_THERMOMETER_COMMANDS } from '@/state/guidedCooking/model';
import { findStepAction, getFirstStepOfNextSection } from '@/state/guidedCooking/steps';
import type { RecipeStep } from '@/state/recipe/types';
import { isApplianceStart } from './stepPlan';

type Mark = GuidedRequest<'markAsComplete'>;

/** Returns, for each step, whether it is done after a step was marked as complete, or after a jump. */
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

/**
 * Whether this step ends the cook of an earlier step. Either this step has a command to stop the appliance, or the last
 * step of the previous section started the cook.
 */
export function endsEarlierCook({ recipeSteps, index }: Step): boolean {
  if (findStepAction(recipeSteps?.[index]?.actions, GUIDED_COOKING_COMMANDS.STOP_DEVICE)) return true;
  const previous = recipeSteps?.[index - 1];
  return !!previous && startsCook(previous) && endsSection({ recipeSteps, index: index - 1 });
}

/**
 * Whether the appliance stops when a step is marked as complete. A cook ends with its section, and a jump ends any
 * cook.
 */
export function endsCook({ recipeSteps }: Pick<Step, 'recipeSteps'>, mark: Mark): boolean {
  if (mark.completeOlderSteps || mark.isMagicStackButtonPress) return true;
  const step = { recipeSteps, index: mark.index };
  return mark.keeps !== 'cook' && (endsSection(step) || endsEarlierCook(step));
}
