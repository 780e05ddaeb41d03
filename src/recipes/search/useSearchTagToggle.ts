import { Keyboard } from 'react-native';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { smartThermometerCategoryIdSelector } from '@/state/device/selectors';
import { COOK_WITH_SECTION } from '@/state/search/filters';
import type { SearchFilterTag } from '@/state/search/types';
import { animateNextLayout } from '@/ui/design/controls/motion';

interface Options {
  /** Whether to list recipes even if neither a text nor a tag is left. */
  allowNoFilterSearch?: boolean;
}

/**
 * Returns the handler for presses on search tags. When the last tag is removed, the search continues with the text, or
 * ends if there is none.
 */
export function useSearchTagToggle({ allowNoFilterSearch = false }: Options = {}) {
  const { setSelectedTags, getSearchRecipes, clearSearchRecipes, setShowResult } = useSliceActions('Search');

  function hideResults() {
    if (getStore().getState().Search.showResult) {
      animateNextLayout();
      setShowResult(false);
    }
    clearSearchRecipes();
  }

  function searchWithoutTags() {
    const { searchText } = getStore().getState().Search;
    if (searchText) {
      getSearchRecipes({ searchText });
      return;
    }
    hideResults();
    if (allowNoFilterSearch) getSearchRecipes({});
  }

  function toggleTag({ section, tag }: SearchFilterTag) {
    Keyboard.dismiss();
    const { selectedTags } = getStore().getState().Search;
    const others = selectedTags.filter((selected) => selected.tag !== tag);
    if (others.length === selectedTags.length) {
      setSelectedTags([...selectedTags, { section, tag }]);
      return;
    }
    // Only thermometer recipes can be filtered by what the food is cooked in, so remove that filter together with the
    // thermometer's.
    const isThermometer = tag === smartThermometerCategoryIdSelector(getStore().getState());
    const left = isThermometer ? others.filter((other) => other.section !== COOK_WITH_SECTION) : others;
    setSelectedTags(left);
    if (left.length === 0) searchWithoutTags();
  }

  return { toggleTag, hideResults };
}
