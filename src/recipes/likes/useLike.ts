import { impactLight } from '@/platform/haptics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';

/** Whether the person likes a recipe, how many do, and what a press on the heart does. */
export function useLike(recipeId: string) {
  const { likeUnlikeRecipe } = useSliceActions('Favorite');
  const liked = useAppSelector(({ Favorite }) => Favorite.likedRecipesMap[recipeId] ?? false);
  const likedAmount = useAppSelector(({ Recipe }) => Recipe.recipeLikes[recipeId] ?? 0);
  return {
    liked,
    likedAmount,
    toggleLike() {
      if (!liked) impactLight();
      likeUnlikeRecipe({ recipeId, like: !liked });
    },
  };
}
