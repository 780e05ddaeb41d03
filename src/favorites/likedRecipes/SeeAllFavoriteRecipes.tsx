import { memo, useMemo } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useRecipeDrawer } from '@/recipes/cards/useRecipeDrawer';
import { RecipeCardUtil } from '@/recipes/lists/RecipeCardUtil';
import { RecipeList } from '@/recipes/lists/RecipeList';
import { useAppSelector } from '@/state/access/hooks';
import { modelsSelector } from '@/state/device/selectors';
import type { RecipeSummary } from '@/state/recipe/types';
import { getLikedRecipesForCategory, useFreestyleInjectedCategories } from '../lists/favoriteGroups';
import { useLikedRecipes } from './useLikedRecipes';

interface Props {
  route: { params?: { deviceCategoryId?: string } };
}

const idOf = ({ recipe_id = '' }: RecipeSummary) => recipe_id;

/** All liked recipes for one kind of appliance. */
export const SeeAllFavoriteRecipes = memo(function SeeAllFavoriteRecipes({
  route: { params: { deviceCategoryId = '' } = {} },
}: Props) {
  const category = useFreestyleInjectedCategories()[deviceCategoryId];
  const models = useAppSelector(modelsSelector);
  const { likedRecipes, isLoading, nextPage } = useLikedRecipes(true);
  const recipes = useMemo(
    () => getLikedRecipesForCategory({ category, models, likedRecipes }),
    [category, models, likedRecipes],
  );
  const { openDrawer, drawer } = useRecipeDrawer();
  const title = category?.name ? `Liked Recipes - ${category.name}` : 'Liked Recipes';
  return (
    <RecipeList
      navTitle={title}
      data={recipes}
      keyExtractor={idOf}
      renderItem={(recipe) => (
        <RecipeCardUtil
          recipe={recipe}
          variant="regular"
          size="small"
          screenName={SCREENS.FAVORITES}
          sectionContent={title}
          onMorePress={openDrawer}
        />
      )}
      loading={isLoading}
      loadingMore={nextPage.isLoading}
      hasMoreFailed={nextPage.hasFailed}
      onEndReached={nextPage.load}
    >
      {drawer}
    </RecipeList>
  );
});
