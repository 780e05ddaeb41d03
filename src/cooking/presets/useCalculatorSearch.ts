import { useEffect, useMemo } from 'react';
import { debounce } from '@/base/debounce';
import { useSliceActions } from '@/state/access/hooks';

export const SEARCH_DEBOUNCE_TIMEOUT = 300;
const SEARCH_DEBOUNCE_MAX_WAIT = 1000;

/** Searches the presets of an appliance category while somebody types. */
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
  useEffect(() => searchDebounced.cancel, [searchDebounced]);
  return { searchDebounced };
}
