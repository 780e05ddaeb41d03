/*
 * Connects a recipe to the shopping basket. The hook combines the current basket, the known shops
 * and the preferred shop, and derives from them whether the recipe is in the basket and which shop
 * an addition is for. A press goes through `addOrOpen`, which either opens the basket or adds the
 * recipe and passes `openBasket` on to the message that follows.
 */
import { useEffect } from 'react';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ShoppingPlatform } from '@/shopping/shops';
import { showAddedToBasket } from '@/shopping/showAddedToBasket';
import { useAddRecipesToBasket } from '@/shopping/useAddRecipesToBasket';
import { useCurrentBasket, useShoppingPlatforms } from '@/shopping/useCurrentBasket';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { AppRatingCoreTaskEnum } from '@/state/appRating/actions';
import {
  isShopMissingSelector,
  userSelector,
  userShoppingPreferredPlatformIdSelector,
} from '@/state/auth/selectors';
import { toasts } from '@/ui/design/toast/toasts';

/**
 * Without a text, nothing is shown, and a message that is already visible stays.
 */
const showError = (text1: string | undefined) =>
  text1 && toasts.show({ type: 'custom', text1, props: { type: 'error' } });

/** Opens the basket. If the user hasn't chosen a shop yet, the choice opens instead. */
export function openBasket(): void {
  toasts.hide();
  // Read the state at the moment of the press. This is no hook, so the function also works as a
  // callback outside a component.
  const isShopMissing = isShopMissingSelector(getStore().getState());
  navigate(isShopMissing ? SCREENS.SELECT_SHOPPING_PLATFORM : SCREENS.BASKET);
}

/**
 * The shop of the basket takes precedence over the preferred one, and Instacart is the last
 * choice. With a basket at shop A and a preference for shop B, the recipe is added for A.
 */
export function useRecipeBasket(recipeId: string) {
  const { basket, isLoading, failure } = useCurrentBasket();
  const { platforms } = useShoppingPlatforms();
  const preferredId = useAppSelector(userShoppingPreferredPlatformIdSelector);
  const { getUserSettings } = useSliceActions('Auth');
  // Load the settings now, so that `openBasket` knows whether a shop has been chosen.
  useEffect(() => {
    // Reads the store without subscribing, so a later change of the settings doesn't run this
    // effect again.
    if (!userSelector(getStore().getState()).settings) getUserSettings();
  }, [getUserSettings]);
  const { setCoreTaskAccomplished } = useSliceActions('AppRating');
  const platform =
    basket.platform ??
    platforms.find(({ platform_id }) => platform_id === preferredId) ??
    platforms.find(({ name }) => name?.toLowerCase() === ShoppingPlatform.instacart);
  const { add, isAdding } = useAddRecipesToBasket({
    basketId: basket.basket_id,
    platformId: platform?.platform_id ?? '',
    setError: showError,
  });
  // While the basket has no list of recipes, this is false, so the button offers to add.
  const isInBasket = basket.recipes?.some(({ recipe }) => recipe?.recipe_id === recipeId) ?? false;

  return {
    isInBasket,
    // Ignore loading after a failure: the basket is then requested repeatedly, and the button must not be busy all that
    // time.
    isBusy: isAdding || (isLoading && !failure),
    count: basket.ingredients?.length ?? 0,
    openBasket,
    // `source` only affects the name in the analytics, not what the press does.
    addOrOpen(source: 'cta' | 'header') {
      if (isInBasket) return openBasket();
      add([recipeId], (changed) => showAddedToBasket(changed, openBasket));
      // Reached only when adding, because the branch for a recipe in the basket has already
      // returned.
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
