import { memo } from 'react';
import { BasketRemoveRecipeDocument } from '@/cloud/graphql/documents/baskets';
import { SCREENS } from '@/navigation/screens';
import { logClick, logEvent } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { impactLight } from '@/platform/haptics';
import { headings } from '@/platform/headings';
import { useBasketChange } from '@/shopping/useBasketChange';
import type { ShoppingIngredient } from '@/state/guidedCooking/ingredients';
import { BasketRecipeCard, type ShownRecipe } from './BasketRecipeCard';
import { IngredientCard } from './IngredientCard';

interface Props extends ShownRecipe {
  basketId: string;
  basketRecipeId: string;
  ingredients: readonly ShoppingIngredient[];
  disabled: boolean;
  isCardOpen: boolean;
  onCollapsedChange: (basketRecipeId: string, isOpen: boolean) => void;
}

/** A recipe of the basket, which opens onto its ingredients. */
export const RecipeIngredientCard = memo(function RecipeIngredientCard({
  basketId,
  basketRecipeId,
  ingredients,
  disabled,
  isCardOpen,
  onCollapsedChange,
  ...recipe
}: Props) {
  // It ends with the basket that has come since, in which the recipe is no longer.
  const { change, isRunning } = useBasketChange(BasketRemoveRecipeDocument);

  function removeRecipe() {
    if (isRunning) return;
    impactLight();
    void change({ basket_recipe_id: basketRecipeId }).then(headings.beginAnew);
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
      isLoading={isRunning}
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
