/*
 * Feeds typed text into the search of the `Calculator` slice through one debounced function per
 * category.
 */
import { useEffect, useMemo } from 'react';
import { debounce, SEARCH_DEBOUNCE_MAX_WAIT, SEARCH_DEBOUNCE_TIMEOUT } from '@/base/debounce';
import { useSliceActions } from '@/state/access/hooks';

/** Searches an appliance category's presets while the user types. */
export function useCalculatorSearch(deviceCategoryId: string) {
  const { getCalculatorSearch } = useSliceActions('Calculator');
  const searchDebounced = useMemo(
    () =>
      debounce((text: string) => void getCalculatorSearch({ deviceCategoryId, text }), {
        wait: SEARCH_DEBOUNCE_TIMEOUT,
        maxWait: SEARCH_DEBOUNCE_MAX_WAIT,
      }),
    [getCalculatorSearch, deviceCategoryId],
  );
  // Drops a search that is still waiting when the category changes or the component unmounts.
  useEffect(() => searchDebounced.cancel, [searchDebounced]);
  return { searchDebounced };
}
