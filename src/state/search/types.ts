import type { PromiseError } from '@/base/errors';
import type { PromiseState } from '@/state/access/promiseState';
import type { RecipeHit } from '@/state/recipe/types';

/** A selected filter: the name and the value of a parameter in the search request. */
export interface SearchFilterTag {
  section: string;
  tag: string;
}

export interface SearchFilterGroup {
  key: string;
  title: string;
  tags: { name: string; tag_id?: string; type?: string }[];
}

/** Response of the search service. `hits` also contains the recipes of later pages. */
export interface FoundRecipes {
  total?: { value?: number };
  hits?: RecipeHit[];
}

export interface SearchSuggestion {
  _id: string;
  text: string;
}

export interface SearchRecipesPayload {
  searchText?: string;
  /** Number of recipes to skip. 0 for the first page. */
  from?: number;
  size?: number;
  sortBy?: string;
  showResult?: boolean;
  ids?: string;
  [filterSection: string]: unknown;
}

export interface SearchSliceState {
  /** The texts that the user has searched for, the newest first. */
  histories: string[];
  selectedTags: SearchFilterTag[];
  results: FoundRecipes;
  loadingSearch: boolean;
  loadingMoreSearch: boolean;
  /** Whether the results are shown instead of the start page. */
  showResult: boolean;
  error: PromiseError | null;
  searchText: string;
  sortBy?: string;
  filtersState?: PromiseState<SearchFilterGroup[]>;
  suggestionsState?: PromiseState<SearchSuggestion[]>;
  popularRecipesState?: PromiseState<RecipeHit[]>;
  moreLikeThisRecipesState?: PromiseState<RecipeHit[]>;
}
