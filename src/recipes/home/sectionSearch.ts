import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { getStore } from '@/state/access/store';
import { searchActionCreators } from '@/state/search/actions';
import type { SearchFilterTag } from '@/state/search/types';

export interface RecipeSearchSection {
  title: string;
  /** Filters that always apply to the section. */
  defaultTags: SearchFilterTag[];
  sortBy?: string;
}

/**
 * Whether the app's current search belongs to the section with these tags. Compares the array itself, not its contents.
 */
export const isCurrentSearch = (defaultTags: SearchFilterTag[]) =>
  getStore().getState().Search.selectedTags === defaultTags;

/**
 * Uses the app's search to find a section's recipes. Does nothing if that search has already started, for example with
 * the press that opened the section's page.
 */
export function searchSection({
  defaultTags: selectedTags,
  sortBy,
}: Omit<RecipeSearchSection, 'title'>): void {
  if (isCurrentSearch(selectedTags)) return;
  const { dispatch } = getStore();
  // Remove earlier results. Choosing an appliance also starts a search, and its results aren't the section's recipes.
  dispatch(searchActionCreators.setSearchState({ selectedTags, sortBy, results: {}, error: null }));
  dispatch(searchActionCreators.getSearchRecipes({ searchText: '', from: 0 }));
}

/** Removes the section's filters and results from the app's search. */
export function endSectionSearch(): void {
  const { dispatch } = getStore();
  dispatch(searchActionCreators.setSelectedTags([]));
  dispatch(searchActionCreators.clearSearchRecipes());
  dispatch(searchActionCreators.clearSortBy());
  dispatch(searchActionCreators.setSearchState({ showResult: false, error: null }));
}

/** Returns a function that opens the page with all recipes of a section. */
export function useOpenSection() {
  const { navigate, addListener } = useAppNavigation();
  return (section: RecipeSearchSection) => {
    // Start the search before the page has opened, to save time.
    searchSection(section);
    navigate(SCREENS.SEE_ALL_HOME, { ...section, analytics: { screen_content: section.title } });
    // Usually, the page clears the search when it closes. Do it here if the user returns before the page's code has
    // loaded.
    const stop = addListener('focus', () => {
      stop();
      if (isCurrentSearch(section.defaultTags)) endSectionSearch();
    });
  };
}
