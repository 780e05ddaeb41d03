import { memo, useEffect, useMemo, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { SearchFilterTag } from '@/state/search/types';
import { useFailure } from '@/ui/shared/fetch/useFailure';
import { useRecipeDrawer } from '../cards/useRecipeDrawer';
import { RecipeList } from '../lists/RecipeList';
import { SearchFilterDrawer } from '../search/SearchFilterDrawer';
import { FilterButton } from './FilterButton';
import { GridCard } from './GridCard';
import { endSectionSearch, isSearched, type Section, searchSection } from './sectionSearch';

interface Props {
  route: { params?: Partial<Section> };
}

const noTags: SearchFilterTag[] = [];

/** Every recipe of a section of the Recipes tab, found by its filters. */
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
  // The bar isn't drawn again with what is found.
  const filterButton = useMemo(() => <FilterButton onPress={() => setFiltering(true)} />, []);

  const { hits = [], total } = results;
  const failure = useFailure({
    isLoading: isSearching || isWaiting,
    hasFailed: !!error && hits.length === 0,
    load: () => getSearchRecipes({ searchText: '', from: 0 }),
  });
  function loadMore() {
    if (isLoadingMore || hits.length >= (total?.value ?? 0)) return;
    // After a failure the same page is asked for again.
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

/** Has the section's recipes searched, and leaves nothing in the search. Says whether it has yet to begin. */
function useSectionSearch(defaultTags: SearchFilterTag[], sortBy: string | undefined): boolean {
  const [isWaiting, setWaiting] = useState(() => !isSearched(defaultTags));
  useEffect(() => {
    searchSection({ defaultTags, sortBy });
    setWaiting(false);
  }, [defaultTags, sortBy]);
  useEffect(() => endSectionSearch, []);
  return isWaiting;
}
