import type { Basket } from '@/cloud/graphql/documents/baskets';
import { withoutNulls } from '@/cloud/graphql/useNoNull';
import { createShareIngredientsList } from '@/state/guidedCooking/ingredients';

/** What is to be bought, by recipe, as a message for somebody who does the shopping. */
export function createShoppingList(title: string, { recipes, ingredients }: Basket): string {
  const ticked = withoutNulls(ingredients ?? []).filter(({ selected }) => selected);
  const lists = withoutNulls(recipes ?? []).map(({ recipe }) =>
    createShareIngredientsList({
      recipeName: recipe?.name,
      ingredients: ticked.filter(({ recipe_id }) => recipe_id === recipe?.recipe_id),
    }),
  );
  return `${title}\n\n${lists.map((list) => `\n${list}`).join('')}`;
}
