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
import { stepUses } from '@/state/guidedCooking/stepCook';
import type { RootState } from '@/state/slices';
import { endsOvenCookSelector } from '../oven/ovenFunction';
import { endsCook, startsCook } from './progress';
import { currentCookSelector } from './stepCook';
import { isTimer } from './stepPlan';

interface Step {
  recipeId: string;
  index: number;
}

/** Whether somebody has to be asked before what the recipe's appliance cooks is ended. */
export function hasTimeLeftSelector(state: RootState, recipe: Omit<Step, 'index'>): boolean {
  const cook = currentCookSelector(state, recipe);
  return !!cook && stepUses[cook].asks;
}

/** The last step that has set an appliance going, which may cook for it yet; -1 without one. An oven has its own steps. */
export function startedStepSelector(state: RootState, recipe: Omit<Step, 'index'>): number {
  const steps = recipeStepsSelector(state, recipe) ?? [];
  return steps.slice(0, progressIndexSelector(state, recipe) + 1).findLastIndex(startsCook);
}

/**
 * Whether the recipe is at a step, or its appliance cooks for that: a person who wants to begin there finds all as it should
 * be.
 */
export function isAtStepSelector(state: RootState, { index, ...recipe }: Step): boolean {
  if (isRecipeFinishedSelector(state, recipe)) return false;
  if (progressIndexSelector(state, recipe) === index) return true;
  return hasTimeLeftSelector(state, recipe) && startedStepSelector(state, recipe) === index;
}

interface Press extends Step {
  isMagicStackButtonPress?: boolean;
}

/** Whether what the recipe's appliance cooks ends with the step. */
function endsWithStep(state: RootState, { isMagicStackButtonPress, ...step }: Press): boolean {
  if (isOvenRecipeSelector(state, step)) return endsOvenCookSelector(state, step);
  const recipeSteps = recipeStepsSelector(state, step);
  const own = recipeSteps?.[step.index];
  const keeps = own && startsCook(own) ? 'cook' : undefined;
  return endsCook({ recipeSteps }, { ...step, isMagicStackButtonPress, keeps });
}

/** Whether the press that completes a step would end a cook before its time. */
export const endsTooSoonSelector = (state: RootState, press: Press): boolean =>
  hasTimeLeftSelector(state, press) && endsWithStep(state, press);

/** Whether a step begins no more than a timer. A person can pause that, and is asked before it is dropped. */
export const isTimerAloneSelector = (state: RootState, step: Step): boolean =>
  !!recipeStepActionsSelector(state, step)?.every(isTimer);

/** They choose what a probe is for. Nothing cooks by that. */
const choices: readonly string[] = [COMMANDS.RECORD_PROBE_DATA, COMMANDS.SET_DONENESS];

/** Whether the press that completes a step also begins or ends something, be it by the next step. Else it only leads on. */
export function isStepDeedSelector(state: RootState, step: Step): boolean {
  const [own, next] = recipeStepsSelector(state, step)?.slice(step.index) ?? [];
  if (own?.actions?.some(({ command }) => !choices.includes(command))) return true;
  // A press that asks for the doneness doesn't lead there yet.
  if (next && startsCook(next) && !isSetDonenessStepSelector(state, step)) return true;
  if (activeStepActionTimerSelector(state, step)) return true;
  const cook = currentCookSelector(state, step);
  return !!cook && stepUses[cook].offers === 'next' && endsWithStep(state, step);
}
