import type { FlattenedStep, RecipeDocument } from './document';
import type { GuidedCookingV2Timer, StepProgressEntry } from './types';

const known = new WeakMap<RecipeDocument, FlattenedStep[]>();

export function flattenSteps(recipe: RecipeDocument): FlattenedStep[] {
  let steps = known.get(recipe);
  if (!steps) {
    steps = recipe['torvel:instructions'].flatMap((part) =>
      part.steps.map((step) => ({ ...step, section: part.section })),
    );
    known.set(recipe, steps);
  }
  return steps;
}

export const getTotalSteps = (recipe: RecipeDocument): number => flattenSteps(recipe).length;

export const createStepProgress = (recipe: RecipeDocument): StepProgressEntry[] =>
  flattenSteps(recipe).map(({ step_number }) => ({ stepNumber: step_number, completed: false }));

export const getTimerId = (stepNumber: number): string => `timer-step-${stepNumber}`;

export const hasTimer = ({ timer_minutes = 0 }: FlattenedStep): boolean => timer_minutes > 0;

export function createTimers(recipe: RecipeDocument): Record<string, GuidedCookingV2Timer> {
  const timers: Record<string, GuidedCookingV2Timer> = {};
  for (const step of flattenSteps(recipe).filter(hasTimer)) {
    const id = getTimerId(step.step_number);
    const durationSeconds = (step.timer_minutes ?? 0) * 60;
    timers[id] = {
      id,
      stepNumber: step.step_number,
      durationSeconds,
      remainingSeconds: durationSeconds,
      status: 'idle',
      label: step.name,
    };
  }
  return timers;
}

/**
 * Returns a key made from the recipe's name. When the user resumes a recipe, recipes with the same key count as the
 * same.
 */
export const getRecipeKey = ({ name }: RecipeDocument): string => name.toLowerCase().replace(/\s+/g, '_');

export const generateRecipeId = (recipe: RecipeDocument, now: number): string =>
  `recipe_${getRecipeKey(recipe)}_${now}`;

/** When a timer ends or has ended, in ms. Undefined if it is paused or was never started. */
export const getTimerEnd = ({
  status,
  startedAt = 0,
  durationSeconds,
}: GuidedCookingV2Timer): number | undefined =>
  status === 'running' || status === 'finished' ? startedAt + durationSeconds * 1000 : undefined;

export const getRemainingSeconds = (
  { durationSeconds, startedAt }: GuidedCookingV2Timer,
  now: number,
): number => Math.max(0, durationSeconds - Math.floor((now - (startedAt ?? now)) / 1000));

/** Moves the start of the timers after the phone's clock was changed by `changeMs` ms. */
export function shiftTimers(timers: Iterable<GuidedCookingV2Timer>, changeMs: number): void {
  for (const timer of timers) if (timer.startedAt) timer.startedAt += changeMs;
}
