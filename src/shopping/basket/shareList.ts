/*
 * Turns the ticked ingredients of a basket into a text and hands it to the share dialog.
 */
import type { Basket } from '@/cloud/graphql/documents/baskets';
import { withoutNulls } from '@/cloud/graphql/useNoNull';
import { i18n } from '@/i18n/i18n';
import { shareText } from '@/links/shareText';
import { createShareIngredientsList } from '@/state/guidedCooking/ingredients';

/** Returns the ingredients to buy as a text, grouped by recipe. */
function createShoppingList(title: string, { recipes, ingredients }: Basket): string {
  // Filtered once for the whole basket, then split by recipe below. A recipe with nothing ticked
  // still passes an empty list on.
  const ticked = withoutNulls(ingredients ?? []).filter(({ selected }) => selected);
  const lists = withoutNulls(recipes ?? []).map(({ recipe }) =>
    createShareIngredientsList({
      recipeName: recipe?.name,
      ingredients: ticked.filter(({ recipe_id }) => recipe_id === recipe?.recipe_id),
    }),
  );
  // Two line breaks follow the title and one precedes each list, so the first list starts after
  // two blank lines and the next one directly on a new line.
  return `${title}\n\n${lists.map((list) => `\n${list}`).join('')}`;
}

export function shareBasket(basket: Basket): Promise<void> {
  // This is a plain function and not a component, so it can't use the translation hook.
  const t = i18n.bind('screens', 'basket');
  const title = t('shareTitle');
  return shareText({
    title,
    message: createShoppingList(title, basket),
    subject: title,
    dialogTitle: t('shareDialogTitle'),
    excludedActivityTypes: ['com.apple.UIKit.activity.PostToTwitter'],
  });
}
