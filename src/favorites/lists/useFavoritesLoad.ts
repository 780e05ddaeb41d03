import { useCallback, useEffect, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useAskAgain } from '@/ui/shared/fetch/useAskAgain';
import { useFailure } from '@/ui/shared/fetch/useFailure';
import { useFinished } from '@/ui/shared/useFinished';

/** Loads the account's cook settings when a view opens; `load` does so again. */
export function useFavoritesLoad() {
  const { getFavoriteCalculations } = useSliceActions('Favorite');
  const isLoading = useAppSelector(({ Favorite }) => Favorite.loadingFavoriteCalculations);
  const [hasFailed, setFailed] = useState(false);
  const load = useCallback(() => void getFavoriteCalculations(), [getFavoriteCalculations]);
  useEffect(load, [load]);
  useAskAgain(load);
  useFinished(isLoading, () => setFailed(!!getStore().getState().Favorite.error));
  const failure = useFailure({ isLoading, hasFailed, load });
  return { isLoading: isLoading && !failure, failure, load };
}
