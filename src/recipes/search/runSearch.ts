import { call, cancel, delay, fork, put, select } from 'typed-redux-saga';
import { getPromiseError } from '@/base/errors';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { RECIPES_SERVICE } from '@/cloud/rest/recipes';
import { logEvent } from '@/platform/analytics';
import { searchActionCreators as actions } from '@/state/search/actions';
import { COOK_WITH_SECTION } from '@/state/search/filters';
import { isSmartThermometerTagSelectedSelector, searchSearchText } from '@/state/search/selectors';
import type { FoundRecipes, SearchFilterTag, SearchRecipesPayload } from '@/state/search/types';
import type { RootState } from '@/state/slices';

const RECIPES_PAGE_SIZE = 15;
export const POPULAR_FIRST = 'total_likes-desc';
/** If there are fewer results than this, related recipes are shown below them. */
export const RELATED_RECIPES_THRESHOLD = 7;
/** After this time, the results page opens even without a response, to show that the search is running. */
const SHOW_AFTER_MS = 200;

/** Fields that the rows and cards of the results need. */
export const RECIPES_SEARCH_FIELDS = [
  'recipe_id',
  'name',
  'cover_photo',
  'total_time',
  'device_used',
  'difficulty_level',
  'tags.tag_id',
  'tags.tag.type',
  'tags.tag.name',
  'devices.name',
  'appliance.appliance_id',
  'appliance.name',
  'profiles',
];
const fields = RECIPES_SEARCH_FIELDS.join(',');

/** Returns the values of each section, joined by commas in the order of selection. */
function joinTags(tags: readonly SearchFilterTag[]): Record<string, string | undefined> {
  const filters: Record<string, string | undefined> = {};
  for (const { section, tag } of tags)
    filters[section] = filters[section] ? `${filters[section]},${tag}` : tag;
  return filters;
}

interface SearchQuery {
  text: string;
  sortBy?: string;
  /** Selected values of each section, joined by commas. */
  filters: Readonly<Record<string, string | undefined>>;
  cookWith?: string;
}

/** Returns the query for a search: the text, the order and the filters that are currently selected. */
function readQuery(state: RootState, { searchText, sortBy }: SearchRecipesPayload): SearchQuery {
  const { Search } = state;
  const { [COOK_WITH_SECTION]: cookWith, ...filters } = joinTags(Search.selectedTags);
  return {
    text: searchText || Search.searchText,
    sortBy: sortBy || Search.sortBy || undefined,
    filters,
    cookWith: isSmartThermometerTagSelectedSelector(state) ? cookWith : undefined,
  };
}

const logSearch = ({ text, sortBy, filters }: SearchQuery, { hits = [] }: FoundRecipes) =>
  logEvent('recipes.search', {
    term: text,
    number_of_results: hits.length,
    sort_by: sortBy,
    filters_device_category_ids: filters.device_category_id,
    filters_difficulty_levels: filters.difficulty_levels,
    filters_conveniences: filters.conveniences,
    filters_diets: filters.diets,
    filters_tags: filters.tags,
    filters_meals: filters.meals,
    filters_cuisines: filters.cuisines,
    filters_occasion: filters.occasions,
  });

export function* fetchPage(
  { text, sortBy, filters, cookWith }: SearchQuery,
  size = RECIPES_PAGE_SIZE,
  from = 0,
) {
  const { hits = {} } = yield* fetchApi({
    ...RECIPES_SERVICE,
    functionName: 'searchRecipes',
    functionParams: [
      undefined,
      text,
      fields,
      size,
      from,
      sortBy,
      filters.difficulty_levels,
      filters.conveniences,
      filters.diets,
      filters.tags,
      filters.meals,
      filters.cuisines,
      filters.occasions,
      filters.device_category_id,
      undefined,
      cookWith,
    ],
  });
  return hits;
}

/** Shows the results, unless the user has changed the text since. */
function* showResults({ text }: SearchQuery) {
  if ((yield* select(searchSearchText)) === text) yield* put(actions.setShowResult(true));
}

function* showResultsSoon(query: SearchQuery) {
  yield* delay(SHOW_AFTER_MS);
  yield* showResults(query);
}

/** Loads the first page of a search. */
export function* searchRecipes(payload: SearchRecipesPayload) {
  yield* put(actions.getResultsLoading());
  // Choosing another appliance starts several searches at the same time. Waiting here lets the last one cancel the
  // others before they send a request.
  yield* call(() => Promise.resolve());
  const query = readQuery(yield* select(), payload);
  const showing = payload.showResult ? yield* fork(showResultsSoon, query) : undefined;
  try {
    const results = yield* fetchPage(query, payload.size, 0);
    const { hits = [] } = results;
    if (hits.length > 0 && hits.length < RELATED_RECIPES_THRESHOLD) {
      const ids = hits.flatMap(({ _source }) => _source.recipe_id || []);
      yield* put(actions.getSearchMoreLikeThisRecipes({ ids }));
    }
    logSearch(query, results);
    yield* put(actions.getSearchRecipesSuccess(results));
  } catch (error) {
    yield* put(actions.getSearchRecipesFailed(getPromiseError(error)));
  }
  if (!showing) return;
  yield* cancel(showing);
  // Show the results page even after a failure, because it also shows the error.
  yield* showResults(query);
}

/** Loads a further page and adds it to the results. */
export function* searchMoreRecipes(payload: SearchRecipesPayload) {
  yield* put(actions.getMoreResultsLoading());
  const state: RootState = yield* select();
  const query = readQuery(state, payload);
  try {
    const page = yield* fetchPage(query, payload.size, payload.from);
    const { results: held } = state.Search;
    const results = held.hits && page.hits ? { ...held, hits: [...held.hits, ...page.hits] } : page;
    logSearch(query, results);
    yield* put(actions.getSearchRecipesSuccess(results));
  } catch (error) {
    yield* put(actions.getSearchRecipesFailed(getPromiseError(error)));
  }
}
