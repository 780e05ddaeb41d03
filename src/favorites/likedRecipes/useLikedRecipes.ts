import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { useSlice } from '@/state/access/hooks';

/**
 * The liked recipes. They come in pages, and the next one is asked for as long as somebody looks: the views show them by
 * appliance, and one page may have none of an appliance that the next one has. `isStarted` is false before the first one.
 */
export function useLikedRecipes(isStarted: boolean) {
  const { sliceState, sliceActions } = useSlice('Favorite');
  const { likedRecipes, likedRecipesHasMore, loadingLikedRecipes, loadingLikedRecipesMore } = sliceState;
  function loadMore() {
    if (likedRecipesHasMore && !loadingLikedRecipesMore) sliceActions.getLikedRecipes(false);
  }
  const isFocused = useIsFocused();
  const isDue = isStarted && isFocused && !loadingLikedRecipes && !sliceState.hasMoreLikedRecipesFailed;
  const goOn = useEffectEvent(loadMore);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each page leads to the next
  useEffect(() => {
    if (isDue) goOn();
  }, [isDue, likedRecipes]);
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
