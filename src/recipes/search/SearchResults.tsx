import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { FlatList, View } from 'react-native';
import { useSliceActions, useSliceState } from '@/state/access/hooks';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import type { RecipeHit } from '@/state/recipe/types';
import { SpokenText } from '@/ui/design/controls/SpokenText';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { FetchDataWrapper } from '@/ui/shared/fetch/FetchDataWrapper';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { SearchLoader } from '@/ui/shared/fetch/SearchLoader';
import { SortHeader } from '@/ui/shared/filters/SortHeader';
import { NextPageLoader } from '@/ui/shared/lists/NextPageLoader';
import { useEndReached } from '@/ui/shared/lists/useEndReached';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { Header } from '@/ui/shared/screen/Header';
import { useFinished } from '@/ui/shared/useFinished';
import { type HandleMorePress, NoRecipesFound } from './NoRecipesFound';
import { ResultRow } from './ResultRow';
import { RELATED_RECIPES_THRESHOLD } from './runSearch';
import { findSortIndex, SORT_BY_DATA } from './sortOptions';
import { useOpenRecipe } from './useOpenRecipe';
import { useSearchFailure } from './useSearchFailure';

const POPULAR_COUNT = 6;
/** Distance from the list's end at which the next page is requested, as a multiple of the list's visible height. */
const NEAR_END = 0.5;

export interface SearchResultsProps {
  /** Text that was searched for. By default, this is the text of the search field. */
  searchText?: string;
  /** Opens further actions for a recipe. */
  handleMorePress: HandleMorePress;
}

/**
 * How long the old results stay visible during a new search. Showing a placeholder for a shorter time would only
 * flicker.
 */
const PATIENCE_MS = 250;

/** Returns whether a request has been running so long that the user should see it. */
function useIsSlow(isRunning: boolean): boolean {
  // True at once if the request was running before this view opened.
  const [isSlow, setSlow] = useState(isRunning);
  if (!isRunning && isSlow) setSlow(false);
  useEffect(() => {
    if (!isRunning) return;
    const timer = setTimeout(() => setSlow(true), PATIENCE_MS);
    return () => clearTimeout(timer);
  }, [isRunning]);
  return isSlow;
}

export function SearchResults({ searchText, handleMorePress }: SearchResultsProps) {
  const styles = useStyles();
  const search = useSliceState('Search');
  const { getPopularRecipes, getSearchRecipes, setSortBy } = useSliceActions('Search');
  const { results, loadingSearch, loadingMoreSearch, moreLikeThisRecipesState: related, error } = search;
  const { hits } = results;
  const total = results.total?.value ?? 0;
  const title = `${total} RESULTS`;
  const isSmall = !hits || hits.length < RELATED_RECIPES_THRESHOLD;

  const loadPopular = useEffectEvent(() => {
    const { data, loading } = search.popularRecipesState ?? {};
    if (!data && !loading) getPopularRecipes(POPULAR_COUNT);
  });
  useEffect(() => loadPopular(), []);

  const sortIndex = findSortIndex(search.sortBy);
  function sort(index: number) {
    if (index === sortIndex) return;
    const sortBy = SORT_BY_DATA[index]?.value ?? '';
    setSortBy(sortBy);
    getSearchRecipes({ searchText, sortBy });
  }

  const hasMore = !isSmall && hits.length < total;
  const loadNextPage = () => getSearchRecipes({ searchText, from: hits?.length });
  const end = useEndReached(hits, hasMore && !loadingMoreSearch ? loadNextPage : undefined, NEAR_END);

  const isSlow = useIsSlow(loadingSearch);
  const found = loadingSearch || !hits ? undefined : title;
  const list = useRef<FlatList<RecipeHit>>(null);
  useFinished(loadingSearch, () => list.current?.scrollToOffset({ offset: 0, animated: false }));

  const translateError = useErrorTranslation();
  const failure = useSearchFailure({ searchText });
  if (failure) return <LoadFailure {...failure} />;
  return (
    <View style={styles.view}>
      <SpokenStatus text={found}>{found && <SpokenText>{found}</SpokenText>}</SpokenStatus>
      <FetchDataWrapper fetchState={{ data: hits, loading: isSlow }} LoaderComponent={<SearchLoader />}>
        {hits?.length === 0 ? (
          <NoRecipesFound handleMorePress={handleMorePress} />
        ) : (
          <FlatList
            {...end}
            ref={list}
            data={hits}
            keyExtractor={getKey}
            keyboardShouldPersistTaps="handled"
            renderItem={({ item, index }) => <Hit hit={item} index={index} title={title} />}
            ListHeaderComponent={
              <SortHeader
                title={title}
                actionText={`Sort By: ${SORT_BY_DATA[sortIndex]?.display}`}
                sortOptions={SORT_BY_DATA}
                selectedValue={sortIndex}
                onSort={sort}
              />
            }
            ListFooterComponent={
              isSmall ? (
                <RelatedRecipes hits={related?.data ?? []} title={title} />
              ) : (
                <View style={styles.footer}>
                  <NextPageLoader
                    isLoading={loadingMoreSearch}
                    hasFailed={!!error}
                    load={loadNextPage}
                    errorText={error ? translateError(error) : undefined}
                  />
                </View>
              )
            }
          />
        )}
      </FetchDataWrapper>
    </View>
  );
}

const getKey = ({ _source }: RecipeHit, index: number) => `${_source.recipe_id}_${index}`;

interface HitProps {
  hit: RecipeHit;
  index: number;
  /** Title of the results, for analytics. */
  title: string;
}

function Hit({ hit: { _source: recipe }, index, title }: HitProps) {
  const openRecipe = useOpenRecipe();
  const open = () => openRecipe(recipe, { index, section_name: 'search_results', section_content: title });
  return <ResultRow recipe={recipe} onPress={open} />;
}

function RelatedRecipes({ hits, title }: { hits: readonly RecipeHit[]; title: string }) {
  if (hits.length === 0) return null;
  return (
    <>
      <Header type="secondary" title="RELATED RECIPES" backColor="bgMain" />
      {hits.map((hit, index) => (
        <Hit key={getKey(hit, index)} {...{ hit, index, title }} />
      ))}
    </>
  );
}

const useStyles = makeStyles(() => ({
  view: { flex: 1 },
  footer: { minHeight: 80, justifyContent: 'center' },
}));
