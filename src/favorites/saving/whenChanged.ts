import { getStore } from '@/state/access/store';
import type { FavoriteCalculation } from '@/state/favorite/types';

/**
 * Settles when the saved cooks have been changed as was just asked, with all of them, the latest first; without any when that
 * has failed. A person who has closed the drawer meanwhile hears of it, too.
 */
export function whenChanged(): Promise<readonly FavoriteCalculation[] | undefined> {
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
