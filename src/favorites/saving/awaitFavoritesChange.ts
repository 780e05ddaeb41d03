import { getStore } from '@/state/access/store';
import type { FavoriteCalculation } from '@/state/favorite/types';

/**
 * Resolves when the current change to the account's favourites has ended, even if the drawer that started it has
 * closed. The result is the list of all favourites, the latest first. It is undefined if the change failed.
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
