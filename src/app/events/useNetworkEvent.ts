import { useEffect } from 'react';
import { SCREENS } from '@/navigation/screens';
import { onNetworkChange } from '@/platform/network';
import { type AppStore, getStore } from '@/state/access/store';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { networkActionCreators } from '@/state/network/actions';
import { recipesHomeActionCreators } from '@/state/recipesHome/actions';
import { screenLocationSelector } from '@/state/screen/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';

/** The tabs stand for it where the app has no recipes. */
const favoritesScreens: readonly string[] = [
  SCREENS.FAVORITES,
  SCREENS.COOK_CONTROL_FAVORITES,
  SCREENS.SEE_ALL_FAVORITE_CALCULATIONS_TAB,
];

/** Fetches again what the visible screen may have missed while there was no internet. */
function refreshScreen({ dispatch, getState }: AppStore): void {
  const screen = screenLocationSelector(getState());
  if (screen === SCREENS.RECIPES_HOME) dispatch(recipesHomeActionCreators.fetchScreenData());
  if (!favoritesScreens.includes(screen)) return;
  const { loadingFavoriteCalculations, loadingLikedRecipes } = getState().Favorite;
  if (!loadingFavoriteCalculations) dispatch(favoriteActionCreators.getFavoriteCalculations());
  if (screen === SCREENS.FAVORITES && !loadingLikedRecipes)
    dispatch(favoriteActionCreators.getLikedRecipes(true));
}

export function watchNetwork(store: AppStore): () => void {
  let wasReachable: boolean | null = null;
  return onNetworkChange((status) => {
    const isBack = wasReachable === false && status.isInternetReachable !== false;
    wasReachable = status.isInternetReachable;
    store.dispatch(networkActionCreators.setNetInfo(status));
    if (!isBack) return;
    refreshScreen(store);
    store.dispatch(wifiActionCreators.connectIotConnection());
  });
}

export function useNetworkEvent(): void {
  useEffect(() => watchNetwork(getStore()), []);
}
