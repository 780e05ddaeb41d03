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
import { useStable } from '@/ui/shared/useStable';
import { getFirstTags } from '../search/filterTags';

/**
 * The tabs make way for the search, but neither those of another tab nor those of a second "Main": a notice or a link may lead to
 * either meanwhile.
 */
function useHiddenTabs(isSearching: boolean) {
  const tab = useAppNavigation().getParent();
  useEffect(() => {
    if (!isSearching) return;
    tab?.setOptions({ tabBarStyle: { display: 'none' } });
    return () => tab?.setOptions({ tabBarStyle: undefined });
  }, [isSearching, tab]);
}

/** The Recipes tab while somebody searches: the search takes the place of its sections, and of the tabs. */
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
    // A notice may have led away from a search in the same tab, which waits for the way back.
    if (searchText) forget();
    return () => {
      // The screen may go away amid a search, as when somebody is signed out.
      forget();
      if (!searchText || getUserId() !== searcher) return;
      search.setSearchState({ searchText, selectedTags, sortBy, results, showResult });
    };
  }, [forget, search]);

  /** The search begins with the appliance that the tab shows. */
  const takeTags = () => {
    if (!isSearching) search.setSelectedTags(getFirstTags());
  };
  const enter = useStable(() => {
    takeTags();
    setSearching(true);
  });
  const leave = useStable(() => {
    setSearching(false);
    Keyboard.dismiss();
    forget();
  });
  useBackHandler(isSearching || hasResults, leave);
  useHiddenTabs(isSearching);
  // Back in the field, it would open the phone's keyboard again.
  useFinished(isSearching, headings.beginAnew);
  return { isSearching, hasResults, enter, leave, takeTags };
}
