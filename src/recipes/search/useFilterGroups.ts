import { useEffect, useEffectEvent } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { filteredFilterDataSelector } from '@/state/search/selectors';
import { useFailure } from '@/ui/shared/fetch/useFailure';

/** The filters to choose from. Where there are none yet, they are asked for as soon as somebody sees them. */
export function useFilterGroups() {
  const groups = useAppSelector(filteredFilterDataSelector);
  const isLoading = useAppSelector(({ Search }) => Search.filtersState?.loading) ?? false;
  const { getSearchFilters } = useSliceActions('Search');
  const loadMissing = useEffectEvent(() => {
    if (groups.length === 0 && !isLoading) getSearchFilters();
  });
  useEffect(() => loadMissing(), []);
  const hasFailed = useAppSelector(({ Search }) => !!Search.filtersState?.error);
  const failure = useFailure({
    isLoading,
    hasFailed: hasFailed && groups.length === 0,
    load: getSearchFilters,
  });
  return { groups, isLoading, failure };
}
