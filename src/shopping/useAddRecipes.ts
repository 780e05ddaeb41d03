import { type Basket, BasketAddRecipesDocument } from '@/cloud/graphql/documents/baskets';
import { BasketStatus } from '@/cloud/graphql/enums';
import { useMutation } from '@/cloud/graphql/hooks';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { logEvent } from '@/platform/analytics';
import { impactLight } from '@/platform/haptics';
import { refetchBasket } from '@/shopping/updateBasket';

interface Options {
  /** The basket that the recipes are taken from. */
  basketId: string;
  platformId: string;
  setError: (error: string | undefined) => void;
}

/** Puts recipes of an old basket into the one that is being filled. */
export function useAddRecipes({ basketId, platformId, setError }: Options) {
  const [send, { loading }] = useMutation(BasketAddRecipesDocument, {
    ...refetchBasket,
    awaitRefetchQueries: true,
    onError: (error) => setError(getServiceErrorText(error)),
  });

  function add(recipeIds: readonly string[], onAdded: (basket: Basket | null) => void) {
    if (loading) return;
    impactLight();
    setError(undefined);
    const basket = {
      basket_id: basketId,
      platform_id: platformId,
      recipes: recipeIds.map((recipe_id) => ({ recipe_id })),
      status: BasketStatus.Active,
    };
    send({
      variables: { basket },
      onCompleted: ({ basketAddRecipes }) => onAdded(basketAddRecipes),
    });
    logEvent('basket.recipe.add', { basket_id: basketId, recipe_ids: recipeIds.join(',') });
  }
  return { add, isAdding: loading };
}
