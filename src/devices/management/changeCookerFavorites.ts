import { getStore } from '@/state/access/store';
import { type CookerFavoritesChange, deviceActionCreators } from '@/state/device/actions';

/**
 * Stores or removes favourites of a cooker. Returns false if that fails, the cooker doesn't respond, or the user signs
 * out.
 */
export const changeCookerFavorites = (deviceId: string, change: CookerFavoritesChange): Promise<boolean> =>
  getStore()
    .dispatch(deviceActionCreators.changeCookerFavoritesPromise({ deviceId, ...change }))
    .catch(() => false);
