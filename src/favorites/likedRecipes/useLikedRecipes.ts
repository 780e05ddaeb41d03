import { useSlice } from '@/state/access/hooks';

/** The liked recipes that are loaded, and what asks for more of them. */
export function useLikedRecipes() {
  const { sliceState, sliceActions } = useSlice('Favorite');
  const { likedRecipes, likedRecipesHasMore, loadingLikedRecipes, loadingLikedRecipesMore } = sliceState;
  return {
    likedRecipes,
    isLoading: loadingLikedRecipes,
    isLoadingMore: loadingLikedRecipesMore,
    hasMoreFailed: sliceState.hasMoreLikedRecipesFailed,
    loadMore() {
      if (likedRecipesHasMore && !loadingLikedRecipesMore) sliceActions.getLikedRecipes(false);
    },
  };
}
