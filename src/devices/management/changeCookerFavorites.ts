import { getStore } from '@/state/access/store';
import { deviceActionCreators, type FavoritesChange } from '@/state/device/actions';

/** Stores or removes favourites of a cooker. Gives whether it did, also where it is silent or the person signs out. */
export const changeCookerFavorites = (deviceId: string, change: FavoritesChange): Promise<boolean> =>
  getStore()
    .dispatch(deviceActionCreators.changeCookerFavoritesPromise({ deviceId, ...change }))
    .catch(() => false);
