/*
 * Connects a recipe's card to the store. The ids, the ingredients and the open state are taken out
 * of the props, and what remains goes to BasketRecipeCard as the recipe's display data. The
 * ingredients become IngredientCards inside it, which dispatch their own ticks, while removing the
 * recipe is handled here.
 */
import { memo } from 'react';
import { SCREENS } from '@/navigation/screens';
import { logClick, logEvent } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { impactLight } from '@/platform/haptics';
import { headings } from '@/platform/headings';
import { useSliceActions } from '@/state/access/hooks';
import type { ShoppingIngredient } from '@/state/guidedCooking/ingredients';
import { BasketRecipeCard, type BasketRecipeInfo } from './BasketRecipeCard';
import { IngredientCard } from './IngredientCard';

interface Props extends BasketRecipeInfo {
  basketId: string;
  basketRecipeId: string;
  ingredients: readonly ShoppingIngredient[];
  /**
   * Applies to the button and to the checkboxes. Opening and closing the card doesn't depend on
   * it.
   */
  disabled: boolean;
  isCardOpen: boolean;
  /**
   * Takes the id as an argument, so that the list can pass one function to all cards instead of a
   * new one for each, which would defeat `memo`.
   */
  onCollapsedChange: (basketRecipeId: string, isOpen: boolean) => void;
}

/** A recipe of the current basket, with a button that removes it. Expands to show the ingredients. */
export const RecipeIngredientCard = memo(function RecipeIngredientCard({
  basketId,
  basketRecipeId,
  ingredients,
  disabled,
  isCardOpen,
  onCollapsedChange,
  ...recipe
}: Props) {
  const actions = useSliceActions('Shopping');

  function removeRecipe() {
    impactLight();
    // Uses the id of the basket's line, while the analytics calls below report the recipe's own
    // id. It comes before the timeout, whose callback can't run until this handler has ended.
    actions.removeRecipe(basketRecipeId);
    // Move the focus to the page's heading, because the pressed button disappears with its recipe.
    setTimeout(headings.resetFocus);
    logEvent('basket.recipe.remove', { basket_id: basketId, recipe_ids: recipe.recipeId });
    logClick(SCREENS.BASKET, {
      feature_code: 'shopping',
      component_name: ComponentNames.add_all_recipes_basket_hist_detail,
      component_content: 'recipes',
      component_content_id: recipe.recipeId,
    });
  }

  return (
    <BasketRecipeCard
      {...recipe}
      iconName="minusCircle"
      iconText="Remove"
      disabled={disabled}
      onPress={removeRecipe}
      isOpen={isCardOpen}
      onCollapsedChange={(isOpen) => onCollapsedChange(basketRecipeId, isOpen)}
    >
      {ingredients.map((ingredient) => (
        <IngredientCard key={ingredient.basketRecipeIngredientId} {...ingredient} disabled={disabled} />
      ))}
    </BasketRecipeCard>
  );
});
