import { memo } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useRecipeDrawer } from '@/recipes/cards/useRecipeDrawer';
import { RecipeCardUtil } from '@/recipes/lists/RecipeCardUtil';
import { RecipeList } from '@/recipes/lists/RecipeList';
import { useViewedProfile, useViewedUser } from './useViewedProfile';

interface Props {
  /** ID of the user. Defaults to the signed-in user. */
  route: { params?: { userId?: string } };
}

export const SeeAllProfileRecipes = memo(function SeeAllProfileRecipes({ route }: Props) {
  const { openDrawer, drawer } = useRecipeDrawer();
  const { profile, isLoading, failure } = useViewedProfile(useViewedUser(route.params?.userId));
  const title = profile?.username ? `${profile.username}'s Recipes` : 'Recipes';
  return (
    <RecipeList
      navTitle={title}
      data={profile?.recipes ?? []}
      loading={isLoading}
      failure={failure}
      keyExtractor={({ recipe_id }) => recipe_id}
      renderItem={(recipe) => (
        <RecipeCardUtil
          recipe={recipe}
          variant="regular"
          size="small"
          screenName={SCREENS.PROFILE_PAGE}
          sectionContent={title}
          onMorePress={openDrawer}
        />
      )}
    >
      {drawer}
    </RecipeList>
  );
});
