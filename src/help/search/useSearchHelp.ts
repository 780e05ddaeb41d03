import { useState } from 'react';
import { Keyboard } from 'react-native';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { headings } from '@/platform/headings';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { HelpIndex, HelpSearch } from '@/state/help/types';
import { glideNext } from '@/ui/design/controls/motion';
import { useFinished } from '@/ui/shared/useFinished';
import { useStable } from '@/ui/shared/useStable';

/** The search of one screen. While somebody uses it, it takes the place of what the screen shows. */
export function useSearchHelp(indices: readonly HelpIndex[], categoryIds?: readonly string[]) {
  const navigation = useAppNavigation();
  const { searchHelp, searchHelpClear } = useSliceActions('Help');
  const searchState = useAppSelector((state) => state.Help.searchState);
  const [showSearchPage, setShowSearchPage] = useState(false);
  const [showResult, setShowResult] = useState(false);
  const [searchText, setSearchText] = useState('');
  const [searchCount, setSearchCount] = useState(0);
  const [lastSearch, setLastSearch] = useState<HelpSearch>();
  /** The groups of results that are shown alone. */
  const [searchFilters, setSearchFilters] = useState<readonly string[]>();

  function hideSearchPage() {
    glideNext();
    setShowSearchPage(false);
    setShowResult(false);
    setSearchText('');
    setSearchFilters(undefined);
    searchHelpClear();
    Keyboard.dismiss();
  }
  const handleBackPress = useStable(() => {
    // While the tips show, nobody sees what the results are narrowed to.
    if (searchFilters && showResult) {
      glideNext();
      setSearchFilters(undefined);
    } else if (showSearchPage) hideSearchPage();
    else navigation.goBack();
  });
  useBackHandler(showSearchPage, handleBackPress);
  // Back in the field, it would open the phone's keyboard again.
  useFinished(showSearchPage, headings.beginAnew);

  return {
    showSearchPage,
    showResult,
    searchText,
    searchFilters,
    searchState,
    /** Tells one search from the next: a failure lasts as long as its page. */
    searchCount,
    handleBackPress,
    begin() {
      glideNext();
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
    /** After a failure; the field may hold another text by now. */
    searchAgain: () => void (lastSearch && searchHelp(lastSearch)),
    setSearchCategories(ids: readonly (string | undefined)[]) {
      glideNext();
      setSearchFilters(ids.filter((id) => id !== undefined));
    },
  };
}

export type HelpSearchControls = ReturnType<typeof useSearchHelp>;
