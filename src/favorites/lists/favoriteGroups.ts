/*
 * Sorts liked recipes and favourite calculations into groups by kind of appliance. Items carry a
 * model number, so each category is first turned into the list of its models and the items are
 * then matched against that. Groups follow the key order of the categories, items keep their given
 * order, and groups without items are dropped.
 */
import { useMemo } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { deviceCategoriesSelector } from '@/state/device/selectors';
import type { CategoryRecord, ModelRecord } from '@/state/device/types';
import type { FavoriteCalculation } from '@/state/favorite/types';
import type { RecipeSummary } from '@/state/recipe/types';

type Categories = Readonly<Record<string, CategoryRecord>>;
type Models = Readonly<Record<string, ModelRecord>>;

/**
 * Group of the liked recipes that need no appliance. Its name isn't translated, because recipe pages are always in
 * English.
 */
export const freestyleCategory: CategoryRecord = { category_id: 'freestyle', name: 'Misc Recipes' };

/**
 * The freestyle category is added after the spread, which puts its group last. The memo keeps the
 * object the same until the categories change, so callers can use it as a dependency.
 */
export function useFreestyleInjectedCategories(): Categories {
  const categories = useAppSelector(deviceCategoriesSelector);
  return useMemo(() => ({ ...categories, freestyle: freestyleCategory }), [categories]);
}

interface SelectedCategory {
  category: CategoryRecord | undefined;
  models: Models | undefined;
}

/**
 * Gives an empty list if the category or the models are missing, so callers then match nothing
 * instead of failing.
 */
export const getModelsByCategory = ({ category, models }: SelectedCategory): string[] =>
  category
    ? Object.values(models ?? {})
        .filter(({ category_id }) => category_id === category.category_id)
        .map(({ model_number }) => model_number)
    : [];

export function getLikedRecipesForCategory({
  likedRecipes,
  ...selected
}: SelectedCategory & { likedRecipes: readonly RecipeSummary[] }): RecipeSummary[] {
  // Compares by identity, so a copy of the freestyle category would be matched by models instead.
  // `getLikedRecipesByDevice` therefore passes the original object and copies it only into the
  // result.
  if (selected.category === freestyleCategory) {
    // Return the recipes without an appliance, for which the service sends null.
    return likedRecipes.filter(({ device_used }) => (device_used as unknown) === null);
  }
  const models = getModelsByCategory(selected);
  return likedRecipes.filter(({ device_used }) => models.includes(device_used || ''));
}

export type LikedRecipesGroup = CategoryRecord & { recipes: RecipeSummary[] };

export const getLikedRecipesByDevice = ({
  categories,
  ...data
}: {
  categories: Categories;
  models: Models;
  likedRecipes: readonly RecipeSummary[];
}): LikedRecipesGroup[] =>
  Object.values(categories)
    .map((category) => ({ ...category, recipes: getLikedRecipesForCategory({ category, ...data }) }))
    .filter(({ recipes }) => recipes.length > 0);

export type FavoriteGroup = CategoryRecord & { favorites: FavoriteCalculation[] };

/**
 * The freestyle category has no special case here, unlike for recipes. A favourite whose model
 * belongs to none of the categories appears in no group.
 */
export const getFavoriteCalculationsByDevice = ({
  categories,
  models,
  favoriteCalculations,
}: {
  categories: Categories;
  models: Models;
  favoriteCalculations: readonly FavoriteCalculation[];
}): FavoriteGroup[] =>
  Object.values(categories)
    .map((category) => {
      // Worked out once per category, not once per favourite.
      const own = getModelsByCategory({ category, models });
      const favorites = favoriteCalculations.filter(({ model_number }) => own.includes(model_number || ''));
      return { ...category, favorites };
    })
    .filter(({ favorites }) => favorites.length > 0);
