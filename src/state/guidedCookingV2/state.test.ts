/*
 * Runs lists of actions through the slice's reducer and reads the outcome back through selectors,
 * so the tests depend on results and not on the layout of the state. `after` is the common path:
 * it reduces the actions in order, moves a fake clock where a number stands between them, and
 * wraps the result in a root state. Expected times and ids follow from the clock's fixed start,
 * and each call of `after` begins with a new state.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { RootState } from '@/state/slices';
import * as unused from '@/state/unused/documentSelectors';
import * as selectors from './selectors';
import { guidedCookingV2Reducer as reduce, guidedCookingV2Actions as v2 } from './slice';
import type { GuidedCookingV2State } from './types';

// The fixed start makes ids predictable: a recipe saved before any time passes ends in 1000000,
// one saved two seconds later in 1002000.
beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }));
afterEach(() => void vi.useRealTimers());

type Action = Parameters<typeof reduce>[1];

/** Returns the state after some actions. A number between the actions lets that many seconds pass. */
function after(...steps: (Action | number)[]): RootState {
  // Stays undefined until the first action, so the reducer supplies its own initial state. A test
  // that wants that state must pass an action, such as `clearError`.
  let state: GuidedCookingV2State | undefined;
  for (const step of steps) {
    // Actions are created before the clock moves, so expected times hold only if the reducer reads
    // the clock when it handles an action.
    if (typeof step === 'number') vi.advanceTimersByTime(step * 1000);
    else state = reduce(state, step);
  }
  return { GuidedCookingV2: state, Auth: { user: {} } } as RootState;
}

/**
 * Two steps, of which only the first has a timer. With `timed(10)`, that timer lasts 10 * 60 = 600
 * seconds.
 */
const timed = (timer_minutes: number) => ({
  name: 'Tea',
  'torvel:instructions': [{ section: 'All', steps: [{ name: 'Steep', timer_minutes }, { name: 'Drink' }] }],
});
/**
 * Must match what `getTimerId(1)` returns, because the step itself contains no timer id.
 */
const timer = { timerId: 'timer-step-1' };

test('a paused timer resumes with its remaining time, including time that was added', () => {
  const paused = [v2.startSession({ recipe: timed(10) }), v2.startTimer(timer), 125, v2.pauseTimer(timer)];
  // Replays the session from its start on each call, so one expectation can't affect the next. The
  // clock isn't reset between calls, but only elapsed time matters here.
  const left = (...more: (Action | number)[]) => {
    const { durationSeconds, remainingSeconds } =
      selectors.selectStepTimer(1)(after(...paused, ...more)) ?? {};
    return [remainingSeconds, durationSeconds];
  };
  const more = v2.adjustTimer({ ...timer, adjustSeconds: 60 });
  // 600 - 125 = 475 seconds are left at the pause.
  expect(left()).toEqual([475, 600]);
  // The 300 paused seconds don't count. Adding 60 raises both values: 475 + 60 = 535 and 600 + 60
  // = 660.
  expect(left(300, more)).toEqual([535, 660]);
  // Only the 35 seconds after resuming count: 475 - 35 = 440.
  expect(left(300, v2.resumeTimer(timer), 35, v2.pauseTimer(timer))).toEqual([440, 600]);
  // Taking off more than there is stops at 0 for both values, not below.
  expect(left(v2.adjustTimer({ ...timer, adjustSeconds: -700 }))).toEqual([0, 0]);
  // Stopping gives back the full duration, and no time passes afterwards.
  expect(left(v2.pauseTimer(timer), v2.stopTimer(timer), v2.resumeTimer(timer))).toEqual([600, 600]);
});

test('a recipe advances to its last step and is completed there', () => {
  const start = [v2.startSession({ recipe: timed(1), deviceId: 'oven' }), v2.sendCookCommand()];
  // Step numbers count from 1 and view indexes from 0, so the first two values differ by one.
  const at = (state: RootState) => [
    selectors.selectCurrentStepNumber(state),
    selectors.selectCurrentViewIndex(state),
    unused.selectCompletedStepsCount(state),
    selectors.selectSessionStatus(state),
  ];
  const next = v2.advanceToNextStep();
  expect(at(after(...start))).toEqual([1, 0, 0, 'active']);
  expect(at(after(...start, next))).toEqual([2, 1, 1, 'active']);
  expect(selectors.selectHasSentCookCommand(after(...start))).toBe(true);
  // The flag belongs to the current step's cook, so step 2 begins without it.
  expect(selectors.selectHasSentCookCommand(after(...start, next))).toBe(false);
  // Advancing from the last step completes it and the session, but the step number and view stay
  // where they are.
  expect(at(after(...start, next, next))).toEqual([2, 1, 2, 'completed']);
  // With two steps, 0 and 3 lie just outside the range. NaN is tried as well because each
  // comparison with it is false, so a check for "too low or too high" alone would let it through.
  for (const stepNumber of [0, 3, Number.NaN]) {
    expect(at(after(...start, v2.goToStep({ stepNumber })))).toEqual([1, 0, 0, 'active']);
  }
});

test('nothing changes without a session or an appliance', () => {
  const probe = { address: 'aa', name: 'Probe 1' };
  const idle = after(v2.clearError());
  expect(after(v2.advanceToNextStep(), v2.setSelectedProbe(probe), v2.startTimer(timer))).toEqual(idle);
  // Here there is a session, but no `deviceId` and no steps. Choosing a probe or sending a cook
  // must not create an appliance.
  const linked = after(v2.startSession({ recipe: {} }), v2.setSelectedProbe(probe), v2.sendCookCommand());
  expect(selectors.selectConnectedDevice(linked)).toBeUndefined();
  expect(selectors.selectCurrentStep(linked)).toBeUndefined();
  expect(selectors.selectShouldEndCookingSessionOnAdvance(linked)).toBe(false);
});

test('saved recipes that can be cooked are listed, the newest first', () => {
  const saveRecipe = (recipe: object) => v2.addCustomRecipeSuccess({ recipe });
  // The pauses give each recipe its own creation time, which the sorting needs. "Idea" has no
  // instructions, so it is missing from the first list but present among all saved recipes.
  const state = after(
    saveRecipe(timed(1)),
    1,
    saveRecipe({ name: 'Idea' }),
    1,
    saveRecipe({ ...timed(2), name: 'Cocoa' }),
    1,
  );
  const recipes = selectors.selectCustomRecipesWithIds(state);
  expect(recipes.map(({ recipeId, recipe }) => [recipeId, recipe.name])).toEqual([
    ['recipe_cocoa_1002000', 'Cocoa'],
    ['recipe_tea_1000000', 'Tea'],
  ]);
  // Same array, not just equal contents: a new root object with unchanged slices must not cause a
  // new result, or components that select it would render again.
  expect(selectors.selectCustomRecipesWithIds({ ...state })).toBe(recipes);
  expect(selectors.selectSavedRecipes(state).map(({ recipe }) => recipe.name)).toEqual([
    'Cocoa',
    'Idea',
    'Tea',
  ]);
  expect(selectors.selectAddCustomRecipeState(state)?.data).toEqual({ recipeId: 'recipe_cocoa_1002000' });
  expect(Object.keys(selectors.selectCustomRecipes(state))).toHaveLength(3);
});

test('saved recipes are only visible to the user who saved them', () => {
  const saveRecipe = (name: string) => v2.addCustomRecipeSuccess({ recipe: { ...timed(1), name } });
  const state = after(
    saveRecipe('Tea'),
    v2.assignCustomRecipes('ann'),
    saveRecipe('Cocoa'),
    v2.assignCustomRecipes('bob'),
  );
  // Reads the same saved recipes as another user. Tea already belongs to ann when bob's id is
  // assigned, so bob gets only Cocoa.
  const of = (user_id: string) =>
    unused.selectCustomRecipesArray({ ...state, Auth: { user: { user_id } } } as RootState);
  expect([of('ann'), of('bob'), of('eve')].map((recipes) => recipes.map(({ name }) => name))).toEqual([
    ['Tea'],
    ['Cocoa'],
    [],
  ]);
});

test('selectors return the recipe’s appliances, and the steps of each ingredient', () => {
  const use = (device_category: string, ...ingredient_ids: string[]) => ({
    ingredient_ids,
    appliance_instruction: { device_category },
  });
  // Covers an ingredient listed twice in a step, a category used twice, and one that yields no
  // result. "constructor" is a name that plain objects inherit, so looking up ids in such an
  // object would find something that isn't an ingredient.
  const steps = [use('TV11', 'egg', 'egg'), use('TP21'), use('TV11', 'egg', 'constructor'), use('X9')];
  const recipe = {
    'torvel:ingredients': [{ id: 'egg' }, { id: 'salt' }],
    'torvel:instructions': [{ steps }],
  };
  const state = after(v2.startSession({ recipe }));
  expect(selectors.selectSupportedCategories(state)).toEqual(['4', '2']);
  // Egg is named twice in step 1 but mapped to it once. Unused salt gets an empty list, not
  // undefined.
  expect(selectors.selectIngredientsWithSteps(state)).toMatchObject([
    { id: 'egg', mapped_to_steps: [1, 3] },
    { id: 'salt', mapped_to_steps: [] },
  ]);
  expect(unused.selectCurrentStepIngredients(state)).toHaveLength(1);
});
