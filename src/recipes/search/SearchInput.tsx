import { useEffect, useMemo } from 'react';
import { debounce, SEARCH_DEBOUNCE_MAX_WAIT, SEARCH_DEBOUNCE_TIMEOUT } from '@/base/debounce';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { hideKeyboard } from '@/platform/keyboard/hideKeyboard';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { searchSearchText } from '@/state/search/selectors';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { useHomeFilterTags } from './filterTags';

interface Props {
  onBegin?: () => void;
  /** Whether clearing the text starts a new search with the appliance that the Recipes tab shows. */
  setCurrentDevice?: boolean;
}

export function SearchInput({ onBegin, setCurrentDevice }: Props) {
  const getAccessibleName = useAccessibilityNames();
  const text = useAppSelector(searchSearchText);
  const defaultTags = useHomeFilterTags({ setCurrentDevice });
  const actions = useSliceActions('Search');
  const { getSearchSuggestions } = actions;
  const suggest = useMemo(
    () =>
      debounce(
        (typed: string) => {
          // Skip the request if the text has changed, for example because the user has left the search.
          if (searchSearchText(getStore().getState()) === typed) getSearchSuggestions(typed);
        },
        { wait: SEARCH_DEBOUNCE_TIMEOUT, maxWait: SEARCH_DEBOUNCE_MAX_WAIT },
      ),
    [getSearchSuggestions],
  );
  useEffect(() => suggest.cancel, [suggest]);

  function clear() {
    actions.clearSearchText();
    actions.setSelectedTags(defaultTags);
    actions.clearSearchRecipes();
  }
  function change(typed: string) {
    const { showResult, selectedTags } = getStore().getState().Search;
    actions.setSearchText(typed);
    if (showResult) actions.setShowResult(false);
    if (!typed && selectedTags.length > 0) actions.getSearchRecipes({});
    suggest(typed);
  }
  function submit() {
    hideKeyboard();
    const searchText = text.trim();
    actions.setSearchText(searchText);
    actions.addSearchHistory(searchText);
    actions.getSearchRecipes({ searchText, showResult: true });
    if (!searchText) return;
    logClick(SCREENS.RECIPES_SEARCH, {
      component_name: 'text_submit_edit',
      component_content: searchText,
      feature_code: 'recipes_search',
    });
  }
  return (
    <DeprecatedTextInput
      value={text}
      placeholder="Search for a recipe"
      returnKeyType="search"
      autoCorrect={false}
      icon={text ? 'close' : 'search'}
      iconSize={24}
      iconLabel={getAccessibleName('erase')}
      onPressIcon={text ? clear : undefined}
      onEditStart={onBegin}
      onChangeText={change}
      onSubmitEditing={submit}
    />
  );
}
