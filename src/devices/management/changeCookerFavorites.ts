import { getStore } from '@/state/access/store';
import { deviceActionCreators, type FavoritesChange } from '@/state/device/actions';

/**
 * Stores or removes favourites of a cooker. Returns false if that fails, the cooker doesn't respond, or the user signs
 * out.
 */
export const changeCookerFavorites = (deviceId: string, change: FavoritesChange): Promise<boolean> =>
  getStore()
    .dispatch(deviceActionCreators.changeCookerFavoritesPromise({ deviceId, ...change }))
    .catch(() => false);
