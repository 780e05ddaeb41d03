import { useSliceActions, useSliceState } from '@/state/access/hooks';
import { useFailure } from '@/ui/shared/fetch/useFailure';

interface Options {
  /** The text of the search field, unless another is given. */
  searchText?: string;
  isSeen?: boolean;
}

/** Whether the latest search has failed, which is done again until there is an answer. */
export function useSearchFailure({ searchText, isSeen = true }: Options = {}) {
  const { error, results, loadingSearch } = useSliceState('Search');
  const { getSearchRecipes } = useSliceActions('Search');
  return useFailure({
    isLoading: loadingSearch,
    hasFailed: isSeen && !!error && !results.hits,
    load: () => getSearchRecipes({ searchText }),
  });
}
