/*
 * Links the favourites slice to the shared helpers for reloading and retrying. When a load
 * finishes, the slice's error decides whether it has failed, and that flag makes the retry hook
 * call the same `load`.
 */
import { useCallback, useEffect, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useRefreshOnReturn } from '@/ui/shared/fetch/useRefreshOnReturn';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { useFinished } from '@/ui/shared/useFinished';

/** Loads the account's favourites when a view opens. `load` reloads them. */
export function useFavoritesLoad() {
  const { getFavoriteCalculations } = useSliceActions('Favorite');
  const isLoading = useAppSelector(({ Favorite }) => Favorite.loadingFavoriteCalculations);
  const [hasFailed, setFailed] = useState(false);
  const load = useCallback(() => void getFavoriteCalculations(), [getFavoriteCalculations]);
  useEffect(load, [load]);
  useRefreshOnReturn(load);
  // Reads the store directly to get the error as it is when the load finishes.
  useFinished(isLoading, () => setFailed(!!getStore().getState().Favorite.error));
  const failure = useRetryOnFailure({ isLoading, hasFailed, load });
  // Loading isn't reported during a failure, so views can keep showing the error while a retry
  // runs.
  return { isLoading: isLoading && !failure, failure, load };
}
