/*
 * Shows the recipes that match a section's filters, with a button that opens a drawer for changing
 * them. The results live in the `Search` slice of the store, which other searches share. The page
 * therefore starts its own search on opening, shows itself as loading until then, and ends the
 * search on closing.
 */
import { memo, useEffect, useMemo, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { SearchFilterTag } from '@/state/search/types';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { useRecipeDrawer } from '../cards/useRecipeDrawer';
import { RecipeList } from '../lists/RecipeList';
import { SearchFilterDrawer } from '../search/SearchFilterDrawer';
import { FilterButton } from './FilterButton';
import { GridCard } from './GridCard';
import { endSectionSearch, isCurrentSearch, type RecipeSearchSection, searchSection } from './sectionSearch';

interface Props {
  route: { params?: Partial<RecipeSearchSection> };
}

/**
 * One shared array, because a new `[]` in each render would change the effect's dependency and
 * start the search again and again.
 */
const noTags: SearchFilterTag[] = [];

/** Lists all recipes of a section of the Recipes tab. They are found with the section's filters. */
export const SeeAllRecipesHome = memo(function SeeAllRecipesHome({ route: { params = {} } }: Props) {
  const { title = '', defaultTags = noTags, sortBy } = params;
  const results = useAppSelector(({ Search }) => Search.results);
  const isSearching = useAppSelector(({ Search }) => Search.loadingSearch);
  const isLoadingMore = useAppSelector(({ Search }) => Search.loadingMoreSearch);
  const error = useAppSelector(({ Search }) => Search.error);
  const { getSearchRecipes } = useSliceActions('Search');
  const isWaiting = useSectionSearch(defaultTags, sortBy);
  const { openDrawer, drawer } = useRecipeDrawer();
  const [isFiltering, setFiltering] = useState(false);
  // Memoized, so that new results don't render the navigation bar again.
  const filterButton = useMemo(() => <FilterButton onPress={() => setFiltering(true)} />, []);

  // After the search has been cleared, `results` can be an empty object.
  const { hits = [], total } = results;
  const failure = useRetryOnFailure({
    isLoading: isSearching || isWaiting,
    hasFailed: !!error && hits.length === 0,
    load: () => getSearchRecipes({ searchText: '', from: 0 }),
  });
  // Requests the page that follows the recipes shown: with 15 of 40, it starts at 15. Without a
  // known total, the limit is 0 and nothing is requested.
  function loadMore() {
    if (isLoadingMore || hits.length >= (total?.value ?? 0)) return;
    // After a failure, this requests the same page again.
    getSearchRecipes({ searchText: '', from: hits.length });
  }
  return (
    <RecipeList
      navTitle={title}
      navRight={filterButton}
      data={hits}
      keyExtractor={({ _source: { recipe_id } }, index) => `${recipe_id}-${index}`}
      renderItem={({ _source }) => <GridCard recipe={_source} section={title} onMorePress={openDrawer} />}
      loading={isSearching || isWaiting}
      loadingMore={isLoadingMore}
      hasMoreFailed={!!error && hits.length > 0}
      onEndReached={loadMore}
      failure={failure}
      emptyIllustration="missing4"
    >
      <SearchFilterDrawer
        isOpen={isFiltering}
        onClosed={() => setFiltering(false)}
        defaultTags={defaultTags}
        allowNoFilterSearch={true}
      />
      {drawer}
    </RecipeList>
  );
});

/**
 * Searches for the section's recipes, and clears the search when the page closes. Returns true until the search has
 * started.
 */
function useSectionSearch(defaultTags: SearchFilterTag[], sortBy: string | undefined): boolean {
  // The store may still hold another search's results. Waiting from the first render keeps them
  // from appearing before the effect below has run.
  const [isWaiting, setWaiting] = useState(() => !isCurrentSearch(defaultTags));
  useEffect(() => {
    searchSection({ defaultTags, sortBy });
    setWaiting(false);
  }, [defaultTags, sortBy]);
  // Returns the function as a cleanup without calling it. With no dependencies it runs on closing,
  // but not when the filters change.
  useEffect(() => endSectionSearch, []);
  return isWaiting;
}
