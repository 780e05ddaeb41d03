/*
 * Sends recipe ids to the service through `useBasketChange`, which first sends pending basket
 * changes and reloads the current basket afterwards. The caller gets the new basket through
 * `onAdded`, and a readable error text through `setError`.
 */
import { type Basket, BasketAddRecipesDocument } from '@/cloud/graphql/documents/baskets';
import { BasketStatus } from '@/cloud/graphql/enums';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { logEvent } from '@/platform/analytics';
import { impactLight } from '@/platform/haptics';
import { useBasketChange } from '@/shopping/useBasketChange';

interface Options {
  /** The basket that the recipes are taken from. */
  basketId: string;
  platformId: string;
  setError: (error: string | undefined) => void;
}

/** Puts recipes of an old basket into the one that is being filled. */
export function useAddRecipes({ basketId, platformId, setError }: Options) {
  const { change, isRunning } = useBasketChange(BasketAddRecipesDocument, (error) =>
    setError(getServiceErrorText(error)),
  );

  function add(recipeIds: readonly string[], onAdded: (basket: Basket | null) => void) {
    // Ignores further presses until the running change and its reload have ended, so the recipes
    // aren't sent twice.
    if (isRunning) return;
    impactLight();
    setError(undefined);
    const basket = {
      basket_id: basketId,
      platform_id: platformId,
      recipes: recipeIds.map((recipe_id) => ({ recipe_id })),
      status: BasketStatus.Active,
    };
    // `change` doesn't reject when the request fails but resolves with undefined, so `onAdded` is
    // skipped. The error has reached `setError` by then.
    change({ basket }).then((data) => data && onAdded(data.basketAddRecipes));
    logEvent('basket.recipe.add', { basket_id: basketId, recipe_ids: recipeIds.join(',') });
  }
  return { add, isAdding: isRunning };
}
