import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { useSlice } from '@/state/access/hooks';

/**
 * The liked recipes. They come in pages, and the next one is asked for as long as somebody looks: the views show them by
 * appliance, and one page may have none of an appliance that the next one has. `isStarted` is false before the first one.
 */
export function useLikedRecipes(isStarted: boolean) {
  const { sliceState, sliceActions } = useSlice('Favorite');
  const { likedRecipes, likedRecipesHasMore, loadingLikedRecipes, loadingLikedRecipesMore } = sliceState;
  const { getLikedRecipes } = sliceActions;
  const canLoad = likedRecipesHasMore && !loadingLikedRecipesMore;
  const loadMore = useCallback(() => {
    if (canLoad) getLikedRecipes(false);
  }, [canLoad, getLikedRecipes]);
  const isDue = isStarted && !loadingLikedRecipes && !sliceState.hasMoreLikedRecipesFailed;
  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: each page leads to the next
    useCallback(() => {
      if (isDue) loadMore();
    }, [isDue, loadMore, likedRecipes]),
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
