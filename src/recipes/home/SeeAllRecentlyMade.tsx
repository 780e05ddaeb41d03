/*
 * Shows the user's cooking history as a paged list. Opening the page requests the first page of
 * the list, and reaching its end requests the next one while the store holds a cursor. The card's
 * "more" button opens the drawer that is rendered inside the list.
 */
import { memo, useLayoutEffect } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getHistorySelector } from '@/state/recipesHome/selectors';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { useRecipeDrawer } from '../cards/useRecipeDrawer';
import { RecipeList } from '../lists/RecipeList';
import { GridCard } from './GridCard';

const TITLE = 'Recently Made';

export const SeeAllRecentlyMade = memo(function SeeAllRecentlyMade() {
  const { histories, historyCursor, loadingHistory, loadingMore, error } = useAppSelector(getHistorySelector);
  const { getRecipesHistory } = useSliceActions('RecipesHome');
  // Request the list before the first paint. Otherwise, an outdated list might be visible for a moment.
  useLayoutEffect(() => void getRecipesHistory(true), [getRecipesHistory]);
  // One `error` serves two cases: with an empty list it is a failure of the whole page, otherwise
  // only of the next page.
  const failure = useRetryOnFailure({
    isLoading: loadingHistory,
    hasFailed: error !== undefined && histories.length === 0,
    load: () => getRecipesHistory(true),
  });
  const { openDrawer, drawer } = useRecipeDrawer();
  // The index keeps keys unique if a recipe was made twice.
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
        // The end can be reached again while a page is still loading.
        if (historyCursor && !loadingMore) getRecipesHistory(false);
      }}
      emptyIllustration="missing4"
    >
      {drawer}
    </RecipeList>
  );
});
