import { useState } from 'react';
import { Keyboard } from 'react-native';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { headings } from '@/platform/headings';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { HelpIndex, HelpSearch } from '@/state/help/types';
import { animateNextLayout } from '@/ui/design/controls/motion';
import { useFinished } from '@/ui/shared/useFinished';
import { useStableCallback } from '@/ui/shared/useStableCallback';

/**
 * Returns the state of the search on a help page, and functions that control it. While the search is in use, it
 * replaces the page's content.
 */
export function useSearchHelp(indices: readonly HelpIndex[], categoryIds?: readonly string[]) {
  const navigation = useAppNavigation();
  const { searchHelp, searchHelpClear } = useSliceActions('Help');
  const searchState = useAppSelector((state) => state.Help.searchState);
  const [showSearchPage, setShowSearchPage] = useState(false);
  const [showResult, setShowResult] = useState(false);
  const [searchText, setSearchText] = useState('');
  const [searchCount, setSearchCount] = useState(0);
  const [lastSearch, setLastSearch] = useState<HelpSearch>();
  /** Ids of the appliance categories to which the results are limited. */
  const [searchFilters, setSearchFilters] = useState<readonly string[]>();

  function hideSearchPage() {
    animateNextLayout();
    setShowSearchPage(false);
    setShowResult(false);
    setSearchText('');
    setSearchFilters(undefined);
    searchHelpClear();
    Keyboard.dismiss();
  }
  const handleBackPress = useStableCallback(() => {
    // "Back" first returns from the results of one appliance to all results. Skip this step while the tips are shown,
    // because the user doesn't see the results then.
    if (searchFilters && showResult) {
      animateNextLayout();
      setSearchFilters(undefined);
    } else if (showSearchPage) hideSearchPage();
    else navigation.goBack();
  });
  useBackHandler(showSearchPage, handleBackPress);
  // After a search, move the focus to the page's heading. In the search field, it would open the phone's keyboard
  // again.
  useFinished(showSearchPage, headings.resetFocus);

  return {
    showSearchPage,
    showResult,
    searchText,
    searchFilters,
    searchState,
    /** Number of searches so far. The page uses it as a key, so that an error disappears with the next search. */
    searchCount,
    handleBackPress,
    begin() {
      animateNextLayout();
      setShowSearchPage(true);
      setShowResult(false);
    },
    onChangeText(text: string) {
      setSearchText(text);
      setSearchFilters(undefined);
    },
    clearSearchText: () => setSearchText(''),
    search() {
      if (!searchText) return;
      setShowResult(true);
      setSearchCount(searchCount + 1);
      const next = { query: searchText, indices, deviceCategoryId: categoryIds ?? searchFilters };
      setLastSearch(next);
      searchHelp(next);
    },
    /** Repeats the last search after a failure. The field may have another text by now. */
    searchAgain: () => void (lastSearch && searchHelp(lastSearch)),
    setSearchCategories(ids: readonly (string | undefined)[]) {
      animateNextLayout();
      setSearchFilters(ids.filter((id) => id !== undefined));
    },
  };
}

export type HelpSearchControls = ReturnType<typeof useSearchHelp>;
