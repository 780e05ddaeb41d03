import type { PromiseError } from '@/base/errors';
import type { PromiseState } from '@/state/access/promiseState';
import type { RecipeHit } from '@/state/recipe/types';

/** One chosen filter: the section's request parameter and the value in it. */
export interface SearchFilterTag {
  section: string;
  tag: string;
}

export interface SearchFilterGroup {
  key: string;
  title: string;
  tags: { name: string; tag_id?: string; type?: string }[];
}

/** As the search service counts and lists them; `hits` also holds the later pages. */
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
  /** How many to skip; 0 for the first page. */
  from?: number;
  size?: number;
  sortBy?: string;
  showResult?: boolean;
  ids?: string;
  [filterSection: string]: unknown;
}

export interface SearchSliceState {
  /** The terms searched for, newest first. */
  histories: string[];
  selectedTags: SearchFilterTag[];
  results: FoundRecipes;
  loadingSearch: boolean;
  loadingMoreSearch: boolean;
  /** The results show instead of the start page. */
  showResult: boolean;
  error: PromiseError | null;
  searchText: string;
  sortBy?: string;
  filtersState?: PromiseState<SearchFilterGroup[]>;
  suggestionsState?: PromiseState<SearchSuggestion[]>;
  popularRecipesState?: PromiseState<RecipeHit[]>;
  moreLikeThisRecipesState?: PromiseState<RecipeHit[]>;
}
