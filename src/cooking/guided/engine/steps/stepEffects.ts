import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import { GUIDED_COOKING_THERMOMETER_COMMANDS as COMMANDS } from '@/state/guidedCooking/model';
import {
  isOvenRecipeSelector,
  isRecipeFinishedSelector,
  isSetDonenessStepSelector,
  progressIndexSelector,
  recipeStepActionsSelector,
  recipeStepsSelector,
} from '@/state/guidedCooking/selectors';
import { stepCookRules } from '@/state/guidedCooking/stepCookState';
import type { RootState } from '@/state/slices';
import { endsOvenCookSelector } from '../oven/ovenFunction';
import { endsCook, startsCook } from './progress';
import { currentCookStateSelector } from './stepCook';
import { isTimer } from './stepPlan';

interface Step {
  recipeId: string;
  index: number;
}

/** Whether the user has to confirm before the recipe's current cook is ended. */
export function needsEndConfirmationSelector(state: RootState, recipe: Omit<Step, 'index'>): boolean {
  const cook = currentCookStateSelector(state, recipe);
  return !!cook && stepCookRules[cook].needsConfirmation;
}

/**
 * Index of the last step, up to the current one, that starts a cook. The appliance may still be cooking for that step.
 * -1 if there is none. Not for oven recipes, whose steps have another format.
 */
export function lastCookStepSelector(state: RootState, recipe: Omit<Step, 'index'>): number {
  const steps = recipeStepsSelector(state, recipe) ?? [];
  return steps.slice(0, progressIndexSelector(state, recipe) + 1).findLastIndex(startsCook);
}

/**
 * Whether the recipe is at a step, or its appliance cooks for that step. A jump to the step then has nothing to change.
 */
export function isAtStepSelector(state: RootState, { index, ...recipe }: Step): boolean {
  if (isRecipeFinishedSelector(state, recipe)) return false;
  if (progressIndexSelector(state, recipe) === index) return true;
  return needsEndConfirmationSelector(state, recipe) && lastCookStepSelector(state, recipe) === index;
}

interface Press extends Step {
  isMagicStackButtonPress?: boolean;
}

function endsWithStep(state: RootState, { isMagicStackButtonPress, ...step }: Press): boolean {
  if (isOvenRecipeSelector(state, step)) return endsOvenCookSelector(state, step);
  const recipeSteps = recipeStepsSelector(state, step);
  const own = recipeSteps?.[step.index];
  const keeps = own && startsCook(own) ? 'cook' : undefined;
  return endsCook({ recipeSteps }, { ...step, isMagicStackButtonPress, keeps });
}

export const wouldEndCookEarlySelector = (state: RootState, press: Press): boolean =>
  needsEndConfirmationSelector(state, press) && endsWithStep(state, press);

/**
 * Whether a step starts nothing but timers. An accidental press does no harm then: timers can be paused, and skipping
 * one needs a confirmation.
 */
export const hasOnlyTimersSelector = (state: RootState, step: Step): boolean =>
  !!recipeStepActionsSelector(state, step)?.every(isTimer);

/** Commands that prepare a probe's cook without starting it. */
const choices: readonly string[] = [COMMANDS.RECORD_PROBE_DATA, COMMANDS.SET_DONENESS];

/**
 * Whether the press that completes a step also starts or ends something, in this step or the next one. Otherwise it
 * only turns the page.
 */
export function hasStepEffectSelector(state: RootState, step: Step): boolean {
  const [own, next] = recipeStepsSelector(state, step)?.slice(step.index) ?? [];
  if (own?.actions?.some(({ command }) => !choices.includes(command))) return true;
  // The press starts the next step's cook, unless this step first asks for the doneness.
  if (next && startsCook(next) && !isSetDonenessStepSelector(state, step)) return true;
  if (activeStepActionTimerSelector(state, step)) return true;
  const cook = currentCookStateSelector(state, step);
  return !!cook && stepCookRules[cook].buttonAction === 'next' && endsWithStep(state, step);
}
