import { memo } from 'react';
import { secondsToTimeText } from '@/base/time/durations';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick, logEvent } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { RecipeCard } from '@/recipes/cards/RecipeCard';
import { useAppSelector } from '@/state/access/hooks';
import { deviceModelSelector } from '@/state/device/selectors';
import type { RecipeSummary } from '@/state/recipe/types';

interface Props {
  recipe: RecipeSummary;
  /** Position in the row or grid, for analytics. */
  index: number;
  isHorizontalList: boolean;
  onToggleLike: (recipe: RecipeSummary) => void;
  handleMorePress: (recipe: RecipeSummary) => void;
}

export const LikedRecipeCard = memo(function LikedRecipeCard({
  recipe,
  index,
  isHorizontalList,
  onToggleLike,
  handleMorePress,
}: Props) {
  const { recipe_id: recipeId = '', name = '', cover_photo: imageUrl } = recipe;
  const modelNumber = recipe.device_used || '';
  const { navigate } = useAppNavigation();
  const device = useAppSelector((state) => deviceModelSelector(state, { modelNumber })?.name);
  const likedAmount = useAppSelector(({ Recipe }) => Recipe.recipeLikes[recipeId] ?? 0);

  function open() {
    const analytics = { screen_content: name, screen_content_id: recipeId, model_number: modelNumber };
    navigate(SCREENS.RECIPE_OVERVIEW, { recipeId, analytics });
    logClick(SCREENS.FAVORITES, {
      screen_context: 'recipes',
      component_index: index,
      component_name: ComponentNames.recipe_card.card,
      component_content: name,
      component_content_id: recipeId,
      feature_code: 'favorites',
      model_number: modelNumber,
    });
    const click = { recipe_id: recipeId, recipe_name: name, screen_location: 'favorites' };
    logEvent('recipe_click', click, 'firebase-only');
  }
  return (
    <RecipeCard
      size={isHorizontalList ? 'medium' : 'small'}
      name={name}
      device={device}
      time={secondsToTimeText(recipe.total_time)}
      image={{ uri: resizedImageUrl({ imageUrl }) }}
      applianceName={recipe.appliance?.name}
      liked={true}
      likedAmount={likedAmount}
      onPress={open}
      onLikePress={() => onToggleLike(recipe)}
      onMorePress={() => handleMorePress(recipe)}
    />
  );
});
