import { useState } from 'react';
import { getFavoriteSendData, isFavoritesFull } from '@/devices/cooks/cookerCook';
import { changeCookerFavorites } from '@/devices/management/changeCookerFavorites';
import { useTranslation } from '@/i18n/useTranslation';
import { impactLight } from '@/platform/haptics';
import { useSlice } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { isReachableSelector } from '@/state/device/reachability';
import {
  deviceSelector,
  featureCompatibilitiesSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import { useFinished } from '@/ui/shared/useFinished';

interface Options {
  /** Cooker to which the settings belong, if any. */
  deviceId?: string;
  /** Model for which the settings are. Defaults to the model of `deviceId`. */
  modelNumber?: string;
  /** Returns the settings as they are saved. `name` is the name that the user has typed, if any. */
  getFavorite: (name?: string) => Record<string, unknown>;
  onSaved?: () => void;
  onDownloaded?: (deviceId: string) => void;
}

/**
 * Returns functions that save a cook's settings as a favourite in the app or on a cooker, and the props of the
 * `SaveFavoriteDrawer`.
 */
export function useFavoriteSaving({
  deviceId: ownDeviceId = '',
  modelNumber,
  getFavorite,
  onSaved,
  onDownloaded,
}: Options) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const { sliceState, sliceActions } = useSlice('Favorite');
  const { savingAppFave, favoriteCalculationError } = sliceState;
  const [isOpen, setOpen] = useState(false);
  // Whether this screen is saving. Other screens save favourites, too.
  const [isOwn, setOwn] = useState(false);
  const [isSaved, setSaved] = useState(false);
  const [isDownloading, setDownloading] = useState(false);
  const [isDownloaded, setDownloaded] = useState(false);
  const [downloadError, setDownloadError] = useState<string>();
  const saveError = isOwn && !savingAppFave ? favoriteCalculationError : undefined;

  useFinished(savingAppFave, () => {
    if (!isOwn || favoriteCalculationError) return;
    setOwn(false);
    setSaved(true);
    impactLight();
    onSaved?.();
  });

  async function downloadTo(deviceId: string, name?: string) {
    const state = getStore().getState();
    const device = deviceSelector(state, { deviceId });
    if (isFavoritesFull(device)) return setDownloadError(t('favoriteStorageFull'));
    if (!isReachableSelector(state, { deviceId })) return setDownloadError(t('applianceNotConnected'));
    setDownloadError(undefined);
    setDownloading(true);
    const { favorites: store } = getFavoriteSendData(getFavorite(name), {
      deviceDevice: device?.device ?? {},
      compatibilities: featureCompatibilitiesSelector(state),
      appVersion: state.App.deviceInfo.APP_VERSION,
    });
    const isStored = await changeCookerFavorites(deviceId, { store });
    setDownloading(false);
    if (!isStored) {
      // The cooker may be full, because another phone has used the last free place.
      const isFull = isFavoritesFull(deviceSelector(getStore().getState(), { deviceId }));
      return setDownloadError(t(isFull ? 'favoriteStorageFull' : 'favoriteFailedToDownload'));
    }
    setDownloaded(true);
    impactLight();
    onDownloaded?.(deviceId);
  }

  function clearError() {
    if (saveError) {
      setOwn(false);
      sliceActions.clearFaveCalculationError();
    }
    setDownloadError(undefined);
  }

  return {
    open: () => setOpen(true),
    downloadTo,
    clearError,
    /** Call this when the settings have changed. The drawer then offers to save them again. */
    forget() {
      setSaved(false);
      setDownloaded(false);
    },
    drawer: {
      isOpen,
      closeDrawer() {
        setOpen(false);
        clearError();
      },
      isSaving: isOwn && savingAppFave,
      isSaved,
      isDownloading,
      isDownloaded,
      error: downloadError || saveError || undefined,
      showErrorIfExists: true,
      onSave(name?: string) {
        const favorite = getFavorite(name);
        setOwn(true);
        sliceActions.postFavoriteCalculation({
          name: String(favorite.name ?? ''),
          model_number: modelNumber ?? modelNumberSelector(getStore().getState(), { deviceId: ownDeviceId }),
          data: favorite,
        });
      },
      onDownload: (name?: string) => downloadTo(ownDeviceId, name),
    },
  };
}
