import { getStore } from '@/state/access/store';
import type { FavoriteCalculation } from '@/state/favorite/types';

/**
 * Resolves when the current change to the account's favourites has ended: with all favourites, the latest first, or
 * with undefined if the change failed. It also resolves if the drawer has closed in the meantime.
 */
export function awaitFavoritesChange(): Promise<readonly FavoriteCalculation[] | undefined> {
  const store = getStore();
  return new Promise((resolve) => {
    const stop = store.subscribe(() => {
      const { savingAppFave, deletingAppFave, favoriteCalculationError, favoriteCalculations } =
        store.getState().Favorite;
      if (savingAppFave || deletingAppFave) return;
      stop();
      resolve(favoriteCalculationError ? undefined : favoriteCalculations);
    });
  });
}
