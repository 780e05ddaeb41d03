import { useSliceActions, useSliceState } from '@/state/access/hooks';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';

interface Options {
  /** Text that was searched for. By default, this is the text of the search field. */
  searchText?: string;
  isSeen?: boolean;
}

/** Returns the failure of the latest search, and repeats the search until it succeeds. */
export function useSearchFailure({ searchText, isSeen = true }: Options = {}) {
  const { error, results, loadingSearch } = useSliceState('Search');
  const { getSearchRecipes } = useSliceActions('Search');
  return useRetryOnFailure({
    isLoading: loadingSearch,
    hasFailed: isSeen && !!error && !results.hits,
    load: () => getSearchRecipes({ searchText }),
  });
}
