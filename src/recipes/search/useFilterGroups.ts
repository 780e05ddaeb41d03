/*
 * Reads the filters from the store, requests them on mount and offers a retry after a failure.
 */
import { useEffect, useEffectEvent } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { filteredFilterDataSelector } from '@/state/search/selectors';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';

/** Returns the available filters. Requests them if they haven't been loaded yet. */
export function useFilterGroups() {
  const groups = useAppSelector(filteredFilterDataSelector);
  const isLoading = useAppSelector(({ Search }) => Search.filtersState?.loading) ?? false;
  const { getSearchFilters } = useSliceActions('Search');
  // As an effect event, this reads current values without being a dependency. The effect therefore
  // runs on mount only, and an empty result doesn't cause another request.
  const loadMissing = useEffectEvent(() => {
    if (groups.length === 0 && !isLoading) getSearchFilters();
  });
  useEffect(() => loadMissing(), []);
  const hasFailed = useAppSelector(({ Search }) => !!Search.filtersState?.error);
  // A failure counts only while there are no groups to show.
  const failure = useRetryOnFailure({
    isLoading,
    hasFailed: hasFailed && groups.length === 0,
    load: getSearchFilters,
  });
  return { groups, isLoading, failure };
}
