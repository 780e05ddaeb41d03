import type { Basket } from '@/cloud/graphql/documents/baskets';
import type { BasketChanges } from '@/state/shopping/slice';

/** Whether a basket already contains all of the user's changes. */
export const includesBasketChanges = (
  { recipes, ingredients }: Basket,
  { ticks, removed }: BasketChanges,
): boolean =>
  !recipes?.some(({ basket_recipe_id }) => removed[basket_recipe_id]) &&
  !ingredients?.some(
    ({ basket_recipe_ingredient_id: id, selected }) => ticks[id] !== undefined && ticks[id] !== selected,
  );

/** Returns a basket with the user's changes, including changes that the service hasn't received yet. */
export function applyBasketChanges(basket: Basket, changes: BasketChanges): Basket {
  if (includesBasketChanges(basket, changes)) return basket;
  const { recipes, ingredients } = basket;
  const { ticks, removed } = changes;
  const isRemoved = ({ basket_recipe_id }: { basket_recipe_id: string }) => removed[basket_recipe_id];
  const removedRecipeIds = recipes?.filter(isRemoved).map(({ recipe }) => recipe?.recipe_id);
  return {
    ...basket,
    recipes: recipes?.filter((line) => !isRemoved(line)) ?? null,
    ingredients:
      ingredients
        ?.filter(({ recipe_id }) => !removedRecipeIds?.includes(recipe_id))
        .map((line) => ({ ...line, selected: ticks[line.basket_recipe_ingredient_id] ?? line.selected })) ??
      null,
  };
}
