/*
 * Checks the recipe helpers of guided cooking: progress and sections, selectors for steps, command
 * types, the search for orphaned data, and the texts for ingredients. The pure functions get small
 * literals. The selectors read a store from `openKitchen`, in which "soup" is being cooked and has
 * its own copy in a session, while "roast" is only known from the overview.
 */
import { expect, test } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import type { CookProcess } from '@/state/process/types';
import type { Recipe, RecipeCommand, RecipeIngredient, RecipeStep } from '@/state/recipe/types';
import type { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import {
  createScaleIngredients,
  createShareIngredientsContent,
  createShareIngredientsList,
  fractionConverter,
} from './ingredients';
import { findOrphanedGuidedData, getCommandObjTypes } from './lookups';
import * as selectors from './selectors';
import { buildGuidedSession } from './session';
import { getFirstStepOfNextSection, getProgressIndex } from './steps';

const createCommand = (command: string, properties?: RecipeCommand['properties']) => ({
  command,
  properties,
});
const step = (section_id: string, ...actions: RecipeCommand[]) => ({ section_id, actions }) as RecipeStep;
/**
 * Only the number of levels matters, so the levels themselves are empty objects.
 */
const choose = (count: number) =>
  createCommand('set_doneness', { doneness_list: Array.from({ length: count }, () => ({})) });
const at = (recipeId: string, index?: number) => ({ recipeId, index });

// The current step follows the last completed one, so a gap is not returned to: with steps 0 and 2
// done, the result is 3 and not 1. A finished recipe stays at its last step, and an empty one is
// at 0.
test.each([
  [[], 0],
  [[false, false], 0],
  [[true, false, false], 1],
  [[true, false, true, false], 3],
  [[true, true], 1],
])('a recipe with the progress %j is at step %i', (recipeProgress, index) => {
  expect(getProgressIndex({ recipeProgress })).toBe(index);
});

test('the next section begins at the first step that names another section', () => {
  // The last step has an empty section id, which still counts as different from "b". Hence step 2
  // leads to 3, and step 3 has nothing after it and gives -1.
  const recipeSteps = [step('a'), step('a'), step('b'), step('')];
  const next = recipeSteps.map((_, index) => getFirstStepOfNextSection({ recipeSteps, index }));
  expect(next).toEqual([2, 2, 3, -1]);
  // Without a step of another section the result is -1, not the length of the recipe.
  expect(getFirstStepOfNextSection({ recipeSteps: recipeSteps.slice(0, 2), index: 0 })).toBe(-1);
});

/**
 * The steps name the first section by its `section_recipe_id` and the others by their
 * `section_id`, so both spellings occur. Only "boil" names a model. One doneness command has a
 * single level and the other has two, to tell a real choice from a fixed value.
 */
const soup = {
  recipe_id: 'soup',
  device_used: 'TP21-6-WIFI',
  steps: [
    step('prep'),
    step('fry', choose(1)),
    step('fry', createCommand('mc_sear_saute')),
    step('fry', choose(2), createCommand('execute_timer', { timer_nr: 60 })),
    step('boil', createCommand('mc_pc')),
  ],
  sections: [
    { section_id: '1', section_recipe_id: 'prep', steps: [0] },
    { section_id: 'fry', section_recipe_id: '2', steps: [1, 2, 3] },
    { section_id: 'boil', section_recipe_id: '3', steps: [4], model_number: 'TP21-6-WIFI' },
  ],
} as unknown as Recipe;

/**
 * The function "f" is started by the section "heat", but the start condition of "bake" refers to
 * it. Both timers of "bake" belong to the same function.
 */
const roast = {
  recipe_id: 'roast',
  steps: [
    step('heat'),
    {
      ...step('bake'),
      steps_actions: [
        {
          value: createCommand('start_cooking_timer', { cooking_func_id: 'f', timer_id: 't', duration: 600 }),
        },
      ],
    },
    {
      ...step('bake'),
      steps_actions: [
        {
          value: createCommand('start_cooking_timer', { cooking_func_id: 'f', timer_id: 'u', duration: 300 }),
        },
      ],
    },
  ],
  sections: [
    {
      section_id: 'heat',
      sections_recipes_actions: [
        {
          value: createCommand('start_cooking_func', { cooking_func_id: 'f', cooking_method: 'METHOD_BAKE' }),
        },
      ],
    },
    {
      section_id: 'bake',
      sections_recipes_conditions: [
        {
          value: { code: 'start_condition', properties: { condition: 'preheat_done', cooking_func_id: 'f' } },
        },
      ],
    },
  ],
} as unknown as Recipe;

/**
 * The overview's soup has a name and the session's copy has none, which reveals the copy that a
 * selector reads. Three of five steps are done, so step 3 is the current one.
 */
function openKitchen() {
  const { getState } = startTestStore<typeof slices>({
    state: {
      Overview: { recipesById: { soup: { ...soup, name: 'As it is now' }, roast } },
      GuidedCooking: {
        activeRecipes: { soup: { recipeId: 'soup', guidedId: 'g', deviceTypes: [] } },
        guidedSessions: {
          g: buildGuidedSession({
            guidedId: 'g',
            recipeId: 'soup',
            recipe: soup,
            progress: [true, true, true, false, false],
          }),
        },
      },
    },
  });
  return getState();
}

test('selectors return what a step and its section require', () => {
  const state = openKitchen();
  // Runs a selector for each step of the soup and joins the results, so "00010" means that it is
  // true at step 3 alone.
  const isTrue = (selector: (state: never, props: ReturnType<typeof at>) => boolean) =>
    soup.steps.map((_, index) => (selector(state as never, at('soup', index)) ? 1 : 0)).join('');
  // Step 1 also has a doneness command, but with one level there is nothing to choose.
  expect(isTrue(selectors.isSetDonenessStepSelector)).toBe('00010');
  // The timer is the second action of step 3, so it has to be found behind the doneness command.
  expect(isTrue(selectors.isOptionalTimerStepSelector)).toBe('00010');
  // All steps of "fry" count, including step 1, which comes before the command itself.
  expect(isTrue(selectors.isSearSauteSectionSelector)).toBe('01110');
  // Step 2 stays 0 because `mc_sear_saute` is not among the commands whose stage is shown on a
  // card.
  expect(isTrue(selectors.isMagicStackStepSelector)).toBe('00001');
  expect(isTrue(selectors.isLastStepSelector)).toBe('00001');
  // Step 3 is the last one before "boil", the section that names a model.
  expect(isTrue(selectors.shouldLookAheadLinkToGuidedCookingSelector)).toBe('00010');
  expect(selectors.inSectionSearSauteIndexSelector(state, at('soup', 3))).toBe(2);
  // Without an index no step is meant, so the answer is false.
  expect(selectors.isLastStepSelector(state, at('soup'))).toBe(false);
  // The session's copy wins over the overview, whose name would be "As it is now".
  expect(selectors.recipeNameSelector(state, { guidedId: 'g' })).toBeUndefined();
});

test('missed actions of a section are listed with their steps, and cached for each step', () => {
  const state = openKitchen();
  const list = selectors.allPreviousStepActionsInSectionSelector;
  const missed = list(state, at('soup', 3));
  // Step 0 is missing from the list because it belongs to "prep". The index is added to the
  // properties, since the commands themselves don't contain it.
  expect(missed?.map(({ command, properties }) => [command, properties?.index])).toEqual([
    ['set_doneness', 1],
    ['mc_sear_saute', 2],
  ]);
  // Asking for another step in between would evict the first result from a cache with a single
  // entry. `toBe` then requires the identical array, which spares components a new render.
  list(state, at('soup', 4));
  expect(list(state, at('soup', 3))).toBe(missed);
});

test('a section can wait for an oven function that another section starts', () => {
  const state = openKitchen();
  const ofOven = { recipeId: 'roast', cookingFuncId: 'f' };
  // The method is found by following "f" from the condition of "bake" to the command in "heat".
  expect(selectors.sectionPreheatDoneCookingMethodSelector(state, at('roast', 1))).toBe('METHOD_BAKE');
  expect(selectors.sectionPreheatDoneCookingMethodSelector(state, at('roast', 0))).toBeUndefined();
  // The durations of both steps are added: 600 + 300 = 900.
  expect(selectors.accumulatedCookingTimeSelector(state, ofOven)).toBe(900);
});

// `th_start_session` is not in the lookup table and so falls back to `non_smart`. `stop_device` is
// its own type.
test.each([
  ['mc_pc', 'smart_wait'],
  ['mc_steam', 'smart'],
  ['stop_device', 'stop_device'],
  ['th_start_session', 'non_smart'],
])('%s is a command of type %s', (command, type) => {
  expect(getCommandObjTypes(command)).toBe(type);
});

test('only stored cooks with missing parts are reported', () => {
  // A cook without a `guidedId` is one that another phone guides.
  const guided = (guidedId: string | undefined, recipeId: string, more?: CookProcess): CookProcess => ({
    type: COOKING_CATEGORY.GUIDED_COOKING,
    guidedId,
    recipeId,
    ...more,
  });
  const session = (guidedId: string, recipeId: string, sessionId?: string) =>
    buildGuidedSession({ guidedId, recipeId, sessionId });
  const active = (recipeId: string, guidedId: string) => ({ recipeId, guidedId, deviceTypes: [] });
  // "whole" comes first and has a stored cook, so it claims the soup and "twin" becomes the
  // surplus session. "new" has no cook. "lost" refers to a session that doesn't exist, while
  // "theirs", "other" and "plain" are exempt. The stew and the pie are reported because neither
  // has a whole session.
  const found = findOrphanedGuidedData({
    guidedCookingState: {
      activeRecipes: {
        soup: active('soup', 'whole'),
        stew: active('stew', 'gone'),
        pie: active('pie', 'new'),
      },
      guidedSessions: {
        whole: session('whole', 'soup', '123456789'),
        twin: session('twin', 'soup', '123456789'),
        new: session('new', 'pie'),
      },
    },
    processes: {
      '123456789': guided('whole', 'soup'),
      lost: guided('gone', 'stew'),
      theirs: guided(undefined, 'stew'),
      other: guided('other', 'cake', { engine: 'v2' }),
      plain: { type: COOKING_CATEGORY.MANUAL },
    },
  });
  expect(found).toEqual({ guidedIds: ['twin', 'new'], processIds: ['lost'], recipeIds: ['stew', 'pie'] });
});

test('ingredients are formatted for the scale and for sharing', () => {
  const flour = {
    ingredient_recipe_id: '1',
    ingredient_id: 'flour',
    name: 'flour',
    amount: '1',
    fraction: '1/2',
    unit: 'cup',
    weight: 180,
  } as RecipeIngredient;
  // Has no amount and no weight, but keeps flour's `ingredient_id`. The step can tell the two
  // apart by `ingredient_recipe_id`.
  const salt = {
    ...flour,
    ingredient_recipe_id: '2',
    name: 'salt',
    amount: '',
    fraction: '',
    unit: '',
    weight: 0,
  };
  const ingredients = [flour, salt];
  const recipeStep = { ingredients: ['1', '2'] } as RecipeStep;
  // Salt is left out, as a weight of 0 gives the scale no target.
  expect(createScaleIngredients({ step: recipeStep, ingredients })).toEqual([
    { name: '1 1/2 cup flour', target: 180, ingredientId: 'flour' },
  ]);
  // For sharing, names are capitalized and the fraction becomes one character. Salt has no amount,
  // so its separator is dropped too.
  expect(createShareIngredientsContent('Pie', ingredients).content).toEqual({
    title: 'Pie Ingredients List',
    message: '- Pie -\n \n•  1½ cup  -  Flour\n•  Salt\n',
  });
  // The given amount of "2 cups" replaces the ingredient's own 1 1/2 cup.
  expect(
    createShareIngredientsList({ recipeName: 'Pie', ingredients: [{ amount: '2 cups', ingredient: flour }] }),
  ).toBe('- Pie -\n \n•  2 cups  -  Flour\n');
  // A fraction without a character of its own keeps a leading space, so that "1" and "2/9" don't
  // run together as "12/9".
  expect(['1/2', '2/9', ''].map(fractionConverter)).toEqual(['½', ' 2/9', '']);
});
