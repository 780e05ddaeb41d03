import { memo, useLayoutEffect } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getHistorySelector } from '@/state/recipesHome/selectors';
import { useFailure } from '@/ui/shared/fetch/useFailure';
import { useRecipeDrawer } from '../cards/useRecipeDrawer';
import { RecipeList } from '../lists/RecipeList';
import { GridCard } from './GridCard';

const TITLE = 'Recently Made';

/** Every recipe that the person has cooked lately. */
export const SeeAllRecentlyMade = memo(function SeeAllRecentlyMade() {
  const { histories, historyCursor, loadingHistory, loadingMore, error } = useAppSelector(getHistorySelector);
  const { getRecipesHistory } = useSliceActions('RecipesHome');
  // Before anything is seen: the list may still hold what was made before.
  useLayoutEffect(() => void getRecipesHistory(true), [getRecipesHistory]);
  const failure = useFailure({
    isLoading: loadingHistory,
    hasFailed: error !== undefined && histories.length === 0,
    load: () => getRecipesHistory(true),
  });
  const { openDrawer, drawer } = useRecipeDrawer();
  return (
    <RecipeList
      navTitle={TITLE}
      data={histories}
      keyExtractor={({ data }, index) => `${data?.recipe_id ?? ''}-${index}`}
      renderItem={({ data }) =>
        data ? <GridCard recipe={data} section={TITLE} onMorePress={openDrawer} /> : null
      }
      loading={loadingHistory}
      loadingMore={loadingMore}
      hasMoreFailed={error !== undefined && histories.length > 0}
      failure={failure}
      onEndReached={() => {
        if (historyCursor && !loadingMore) getRecipesHistory(false);
      }}
      emptyIllustration="missing4"
    >
      {drawer}
    </RecipeList>
  );
});
