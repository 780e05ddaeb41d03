import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { getStore } from '@/state/access/store';
import { searchActionCreators } from '@/state/search/actions';
import type { SearchFilterTag } from '@/state/search/types';

export interface Section {
  title: string;
  /** They always count. */
  defaultTags: SearchFilterTag[];
  sortBy?: string;
}

/** Whether the search is for the section that has these. */
export const isSearched = (defaultTags: SearchFilterTag[]) =>
  getStore().getState().Search.selectedTags === defaultTags;

/** Borrows the search for a section. A person who opens the section's page has begun with the press. */
export function searchSection({ defaultTags: selectedTags, sortBy }: Omit<Section, 'title'>): void {
  if (isSearched(selectedTags)) return;
  const { dispatch } = getStore();
  // A choice of the tab's appliance searches, too. What that has found must not pass for the section's recipes.
  dispatch(searchActionCreators.setSearchState({ selectedTags, sortBy, results: {}, error: null }));
  dispatch(searchActionCreators.getSearchRecipes({ searchText: '', from: 0 }));
}

/** Leaves nothing of a section in the search. */
export function endSectionSearch(): void {
  const { dispatch } = getStore();
  dispatch(searchActionCreators.setSelectedTags([]));
  dispatch(searchActionCreators.clearSearchRecipes());
  dispatch(searchActionCreators.clearSortBy());
  dispatch(searchActionCreators.setSearchState({ showResult: false, error: null }));
}

/** Gives the function that opens the page with all recipes of a section. */
export function useOpenSection() {
  const { navigate, addListener } = useAppNavigation();
  return (section: Section) => {
    // The answer is on its way while the page is drawn.
    searchSection(section);
    navigate(SCREENS.SEE_ALL_HOME, { ...section, analytics: { screen_content: section.title } });
    // The page ends it, unless somebody is back before its code was there.
    const stop = addListener('focus', () => {
      stop();
      if (isSearched(section.defaultTags)) endSectionSearch();
    });
  };
}
