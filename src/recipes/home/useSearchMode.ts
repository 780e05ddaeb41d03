import type { NavigationState } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { searchShowResult, selectedTagsSelector } from '@/state/search/selectors';
import { useStable } from '@/ui/shared/useStable';
import { useHomeFilterTags } from './filterTags';

/** A notice or a link may lead out of the search to another tab, which must not be without the bar. */
function useTabsElsewhere(isSearching: boolean) {
  const { displayTabbar } = useSliceActions('App');
  const tabs = useAppNavigation().getParent();
  useEffect(() => {
    if (!isSearching || !tabs) return;
    return tabs.addListener('state' as never, (event: { data: { state: NavigationState } }) => {
      const { routes, index } = event.data.state;
      displayTabbar(routes[index]?.name !== SCREENS.RECIPES);
    });
  }, [isSearching, tabs, displayTabbar]);
}

/** The Recipes tab while somebody searches: the search takes the place of its sections, and of the tabs. */
export function useSearchMode() {
  const [isSearching, setSearching] = useState(false);
  const hasResults = useAppSelector(searchShowResult);
  const { displayTabbar } = useSliceActions('App');
  const search = useSliceActions('Search');
  const tags = useHomeFilterTags({
    selectedSearchTags: useAppSelector(selectedTagsSelector),
    searchTagsOverrideAppliance: true,
    setCurrentDevice: true,
  });

  /** The search begins with the appliance that the tab shows. */
  const takeTags = () => {
    if (!isSearching) search.setSelectedTags(tags);
  };
  const enter = useStable(() => {
    displayTabbar(false);
    takeTags();
    setSearching(true);
  });
  const leave = useStable(() => {
    displayTabbar(true);
    setSearching(false);
    Keyboard.dismiss();
    search.clearSearchText();
    search.setSelectedTags([]);
    search.clearSearchRecipes();
    search.clearSortBy();
    search.setShowResult(false);
  });
  useBackHandler(isSearching || hasResults, leave);
  useTabsElsewhere(isSearching);
  return { isSearching, hasResults, enter, leave, takeTags };
}
