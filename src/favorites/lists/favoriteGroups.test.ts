/*
 * Checks the grouping of liked recipes against a small catalogue of categories and models. Recipes
 * refer to models, not to categories, so 'HUB-4' and 'HUB-1' must land in one group.
 */
import { expect, test } from 'vitest';
import type { RecipeSummary } from '@/state/recipe/types';
import { freestyleCategory, getLikedRecipesByDevice } from './favoriteGroups';

test('liked recipes are grouped by kind of appliance, those without an appliance come last', () => {
  const hub = { category_id: 'st', name: 'Torvel Quill' };
  const cooker = { category_id: 'sc', name: 'Torvel Cooker' };
  const oven = { category_id: 'so', name: 'Torvel MiniOven' };
  const models = {
    'HUB-1': { model_number: 'HUB-1', category_id: 'st' },
    'HUB-4': { model_number: 'HUB-4', category_id: 'st' },
    POT: { model_number: 'POT', category_id: 'sc' },
  };
  // The service sends null for a recipe without an appliance. The appliances of the last three are unknown.
  const liked = {
    steak: 'HUB-4',
    salad: null,
    stew: 'POT',
    roast: 'HUB-1',
    gone: 'OLD',
    empty: '',
    unsaid: undefined,
  };
  const likedRecipes = Object.entries(liked).map(
    ([recipe_id, device_used]) => ({ recipe_id, device_used }) as RecipeSummary,
  );
  // The order of these keys is the expected order of the groups, so the freestyle category is put
  // last.
  const categories = { st: hub, sc: cooker, so: oven, freestyle: freestyleCategory };

  // Of the seven recipes four remain. 'OLD', an empty string and undefined match no model and,
  // unlike null, don't count as needing no appliance. The oven has no models, so its empty group
  // is dropped.
  const groups = getLikedRecipesByDevice({ categories, models, likedRecipes });
  expect(groups.map(({ name, recipes }) => [name, recipes.map(({ recipe_id }) => recipe_id)])).toEqual([
    ['Torvel Quill', ['steak', 'roast']],
    ['Torvel Cooker', ['stew']],
    ['Misc Recipes', ['salad']],
  ]);
});
