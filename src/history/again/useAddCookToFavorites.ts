import { useRef, useState } from 'react';
import type { SelectedDevice } from '@/cooking/setup/connectivity/entries';
import { useErrorTimeout } from '@/cooking/setup/useErrorTimeout';
import { useFavoriteSaving } from '@/cooking/setup/useFavoriteSaving';
import { getModelNumber } from '@/history/records/cardTexts';
import { extractFavoriteDataFromHistory } from '@/history/records/favoriteData';
import type { CookRecord } from '@/history/records/historyData';
import { SCREENS } from '@/navigation/screens';
import { logClick, logEvent } from '@/platform/analytics';
import { impactLight } from '@/platform/haptics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { likedRecipesMapSelector } from '@/state/favorite/selectors';

/**
 * Returns a function that likes the recipe of a past cook. If the cook has no recipe, the function saves the cook as a
 * favourite, in the app or on a cooker.
 */
export function useAddCookToFavorites(record: CookRecord, title: string | undefined) {
  const recipeId = record.data.recipe_id;
  const modelNumber = getModelNumber(record);
  const { likeUnlikeRecipe } = useSliceActions('Favorite');
  const isLiked = useAppSelector((state) => !!recipeId && !!likedRecipesMapSelector(state)[recipeId]);
  const [isPicking, setPicking] = useState(false);
  const name = useRef<string>(undefined);

  const { open, drawer, downloadTo, clearError } = useFavoriteSaving({
    modelNumber,
    getFavorite: (chosen) => extractFavoriteDataFromHistory(record, chosen),
    onDownloaded: (deviceId) =>
      logEvent('device.favorite.saved', {
        device_id: deviceId,
        model_number: modelNumber,
        configurations: extractFavoriteDataFromHistory(record, name.current),
      }),
  });
  useErrorTimeout(drawer.error, clearError);

  return {
    isLiked,
    press() {
      logClick(SCREENS.COOKING_HISTORY_DETAIL, {
        component_name: 'save_favorite_button',
        feature_code: 'favorites',
        model_number: modelNumber,
        component_content: title,
        component_content_id: recipeId,
      });
      if (!recipeId) return open();
      // Don't like the recipe again: the like would be counted twice.
      if (isLiked) return;
      likeUnlikeRecipe({ recipeId, like: true });
      impactLight();
    },
    drawer: {
      ...drawer,
      modelNumber,
      onDownload(chosen?: string) {
        name.current = chosen;
        setPicking(true);
      },
    },
    /** Lets the user choose the cooker that stores the favourite. */
    picker: {
      isOpen: isPicking,
      onClosed: () => setPicking(false),
      onDeviceSelected: ([device]: SelectedDevice[]) =>
        device && void downloadTo(device.deviceId, name.current),
    },
  };
}
