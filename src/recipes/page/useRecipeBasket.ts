import { useEffect } from 'react';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ShoppingPlatform } from '@/shopping/shops';
import { tellAdded } from '@/shopping/tellAdded';
import { useAddRecipes } from '@/shopping/useAddRecipes';
import { useCurrentBasket, usePlatforms } from '@/shopping/useCurrentBasket';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { AppRatingCoreTaskEnum } from '@/state/appRating/actions';
import {
  isShopMissingSelector,
  userSelector,
  userShoppingPreferredPlatformIdSelector,
} from '@/state/auth/selectors';
import { toasts } from '@/ui/design/toast/toasts';

const tellError = (text1: string | undefined) =>
  text1 && toasts.show({ type: 'custom', text1, props: { type: 'error' } });

/** A person who has chosen no shop yet does so first. */
export function openBasket(): void {
  toasts.hide();
  const isShopMissing = isShopMissingSelector(getStore().getState());
  navigate(isShopMissing ? SCREENS.SELECT_SHOPPING_PLATFORM : SCREENS.BASKET);
}

/** The basket as a recipe's page needs it. */
export function useRecipeBasket(recipeId: string) {
  const { basket, isLoading, failure } = useCurrentBasket();
  const { platforms } = usePlatforms();
  const preferredId = useAppSelector(userShoppingPreferredPlatformIdSelector);
  const { getUserSettings } = useSliceActions('Auth');
  // Whether a shop is to be chosen first is known by the time the basket is opened.
  useEffect(() => {
    if (!userSelector(getStore().getState()).settings) getUserSettings();
  }, [getUserSettings]);
  const { setCoreTaskAccomplished } = useSliceActions('AppRating');
  const platform =
    basket.platform ??
    platforms.find(({ platform_id }) => platform_id === preferredId) ??
    platforms.find(({ name }) => name?.toLowerCase() === ShoppingPlatform.instacart);
  const { add, isAdding } = useAddRecipes({
    basketId: basket.basket_id,
    platformId: platform?.platform_id ?? '',
    setError: tellError,
  });
  const isInBasket = basket.recipes?.some(({ recipe }) => recipe?.recipe_id === recipeId) ?? false;

  return {
    isInBasket,
    // After a failure it is asked for again and again.
    isBusy: isAdding || (isLoading && !failure),
    count: basket.ingredients?.length ?? 0,
    openBasket,
    addOrOpen(source: 'cta' | 'header') {
      if (isInBasket) return openBasket();
      add([recipeId], (changed) => tellAdded(changed, openBasket));
      logClick(SCREENS.RECIPE_OVERVIEW, {
        feature_code: 'shopping',
        component_name: source === 'header' ? 'add_edit_basket_oview_header' : 'add_edit_basket_ing_list',
        component_content: 'recipe',
        component_content_id: recipeId,
        extra_attributes: { button_text: 'add' },
      });
      setCoreTaskAccomplished(AppRatingCoreTaskEnum.AddedRecipeToCart);
    },
  };
}

export type RecipeBasket = ReturnType<typeof useRecipeBasket>;
