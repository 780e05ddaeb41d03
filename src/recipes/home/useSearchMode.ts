import { useCallback, useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { headings } from '@/platform/headings';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { getUserId } from '@/state/auth/getUserId';
import { searchShowResult } from '@/state/search/selectors';
import { useFinished } from '@/ui/shared/useFinished';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getInitialSearchTags } from '../search/filterTags';

/**
 * Hides the tab bar during a search. Only this tab's own option is changed, because a notification or a link may open
 * another tab or a second "Main" screen.
 */
function useHiddenTabs(isSearching: boolean) {
  const tab = useAppNavigation().getParent();
  useEffect(() => {
    if (!isSearching) return;
    tab?.setOptions({ tabBarStyle: { display: 'none' } });
    return () => tab?.setOptions({ tabBarStyle: undefined });
  }, [isSearching, tab]);
}

/**
 * Returns whether the Recipes tab is in search mode, and functions that start and end this mode. The search then
 * replaces the tab's sections and the tab bar.
 */
export function useSearchMode() {
  const [isSearching, setSearching] = useState(false);
  const hasResults = useAppSelector(searchShowResult);
  const search = useSliceActions('Search');

  const forget = useCallback(() => {
    search.clearSearchText();
    search.setSelectedTags([]);
    search.clearSearchRecipes();
    search.clearSortBy();
    search.setSearchState({ showResult: false, error: null });
  }, [search]);
  useEffect(() => {
    const searcher = getUserId();
    const { searchText, selectedTags, sortBy, results, showResult } = getStore().getState().Search;
    // A notification may have opened this screen on top of another one with a search. Clear that search now, and
    // restore it when this screen closes.
    if (searchText) forget();
    return () => {
      // Clear the search, because the screen may close during one, for example when the user is signed out.
      forget();
      if (!searchText || getUserId() !== searcher) return;
      search.setSearchState({ searchText, selectedTags, sortBy, results, showResult });
    };
  }, [forget, search]);

  /** Sets the filters with which a search starts. They include a filter for the tab's appliance. */
  const takeTags = () => {
    if (!isSearching) search.setSelectedTags(getInitialSearchTags());
  };
  const enter = useStableCallback(() => {
    takeTags();
    setSearching(true);
  });
  const leave = useStableCallback(() => {
    setSearching(false);
    Keyboard.dismiss();
    forget();
  });
  useBackHandler(isSearching || hasResults, leave);
  useHiddenTabs(isSearching);
  // Moves the focus to the heading. In the search field, it would open the phone's keyboard again.
  useFinished(isSearching, headings.resetFocus);
  return { isSearching, hasResults, enter, leave, takeTags };
}
