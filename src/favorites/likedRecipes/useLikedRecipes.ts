import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { useSlice } from '@/state/access/hooks';

/**
 * Returns the liked recipes. While the screen is visible, it loads all their pages, because the only recipes for an
 * appliance may be on the last page. `isStarted` is false until the first page has loaded.
 */
export function useLikedRecipes(isStarted: boolean) {
  const { sliceState, sliceActions } = useSlice('Favorite');
  const { likedRecipes, likedRecipesHasMore, loadingLikedRecipes, loadingLikedRecipesMore } = sliceState;
  const { getLikedRecipes } = sliceActions;
  const canLoad = likedRecipesHasMore && !loadingLikedRecipesMore;
  const loadMore = useCallback(() => {
    if (canLoad) getLikedRecipes(false);
  }, [canLoad, getLikedRecipes]);
  const shouldLoadMore = isStarted && !loadingLikedRecipes && !sliceState.hasMoreLikedRecipesFailed;
  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: each new page triggers the request for the next one
    useCallback(() => {
      if (shouldLoadMore) loadMore();
    }, [shouldLoadMore, loadMore, likedRecipes]),
  );
  return {
    likedRecipes,
    isLoading: loadingLikedRecipes,
    nextPage: {
      isLoading: loadingLikedRecipesMore,
      hasFailed: sliceState.hasMoreLikedRecipesFailed,
      load: loadMore,
    },
  };
}
