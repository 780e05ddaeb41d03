/*
 * Wraps the mutation that adds recipes with haptics, analytics and error texts. `add` starts the
 * change and returns at once; the outcome arrives later, through `onAdded` or `setError`.
 */
import { type Basket, BasketAddRecipesDocument } from '@/cloud/graphql/documents/baskets';
import { BasketStatus } from '@/cloud/graphql/enums';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { logEvent } from '@/platform/analytics';
import { impactLight } from '@/platform/haptics';
import { useBasketChange } from '@/shopping/useBasketChange';

interface Options {
  /** Id of the purchased basket that contains the recipes. */
  basketId: string;
  /**
   * Shop that is sent along with the recipes.
   */
  platformId: string;
  setError: (error: string | undefined) => void;
}

/** Returns a function that adds recipes of a purchased basket to the current one. */
export function useAddRecipesToBasket({ basketId, platformId, setError }: Options) {
  const { change, isRunning } = useBasketChange(BasketAddRecipesDocument, (error) =>
    setError(getServiceErrorText(error)),
  );

  function add(recipeIds: readonly string[], onAdded: (basket: Basket | null) => void) {
    if (isRunning) return;
    impactLight();
    // Removes the message of an earlier attempt, so that it doesn't remain visible during this
    // one.
    setError(undefined);
    const basket = {
      basket_id: basketId,
      platform_id: platformId,
      recipes: recipeIds.map((recipe_id) => ({ recipe_id })),
      status: BasketStatus.Active,
    };
    // Runs after the basket has been reloaded. `onAdded` may receive null, but it isn't called
    // after a failure.
    change({ basket }).then((data) => data && onAdded(data.basketAddRecipes));
    // Logged without waiting for the response, so failed attempts count too. The ids become one
    // string, such as 'soup,roast'.
    logEvent('basket.recipe.add', { basket_id: basketId, recipe_ids: recipeIds.join(',') });
  }
  return { add, isAdding: isRunning };
}
