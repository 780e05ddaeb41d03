/*
 * Copies a favourite from the account to a cooker and tracks the progress. downloadTo first checks
 * the name, the free space and duplicate names, and each failed check ends it with a message or a
 * modal before anything is sent. It then converts the favourite to the cooker's form, sends it and
 * waits for the result. Success sets isDownloaded and calls onStored, while failure shows a
 * message and leaves the function ready for another attempt.
 */
import { useState } from 'react';
import { getFavoriteSendData, isFavoritesFull } from '@/devices/cooks/cookerCook';
import { changeCookerFavorites } from '@/devices/management/changeCookerFavorites';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { getStore } from '@/state/access/store';
import { deviceNameSelector, deviceSelector, featureCompatibilitiesSelector } from '@/state/device/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { FavoriteData } from './editorParams';
import { isNameTaken } from './useFavoriteStorage';

interface Options {
  data: FavoriteData;
  showMessage: (text?: string) => void;
  /** Called when the copying starts, to show its progress. */
  onBegin: () => void;
  onStored: (deviceId: string) => void;
}

/** Returns a function that copies a favourite from the account to a cooker, and the state of the copy. */
export function useFavoriteDownload({ data, showMessage, onBegin, onStored }: Options) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const { t: tStorage } = useTranslation('portal', { keyPrefix: 'fullStorageModal' });
  const { push } = useAppNavigation();
  const [isDownloading, setDownloading] = useState(false);
  // Nothing in this hook sets this back to false, so it stays true after the first successful
  // copy.
  const [isDownloaded, setDownloaded] = useState(false);

  const showFullStorageModal = (deviceId: string) =>
    modalPortal.show('InfoModal', {
      size: 'small',
      title: tStorage('title'),
      description: tStorage('description'),
      buttons: [
        { text: tStorage('back'), closeOnPress: true },
        {
          text: tStorage('favorites'),
          color: 'textAccent',
          closeOnPress: true,
          // Opens the list of this cooker's favourites, where the full storage can be looked
          // through.
          onPress: () => push(SCREENS.SEE_ALL_FAVORITE_CALCULATIONS, { deviceId }),
        },
      ],
    });

  async function downloadTo(deviceId: string) {
    // This snapshot serves the checks and the conversion. It doesn't follow later changes, which
    // is why the failure path below reads the store again.
    const state = getStore().getState();
    const device = deviceSelector(state, { deviceId });
    if (isDownloading) return;
    if (!data.name) return showMessage(t('favoriteNameBlank'));
    if (isFavoritesFull(device)) return showFullStorageModal(deviceId);
    // The id is left out on purpose of the check: without one, isNameTaken counts every favourite
    // of that name on the cooker, as the copy is a new entry there.
    if (isNameTaken(deviceId, { name: data.name })) {
      return showMessage(t('favoriteNameExists', { deviceName: deviceNameSelector(state, { deviceId }) }));
    }
    // Called without a text, this removes the message of an earlier attempt. It comes after the
    // checks, so their messages aren't wiped.
    showMessage();
    onBegin();
    setDownloading(true);
    const { favorites: store } = getFavoriteSendData(data, {
      deviceDevice: device?.device ?? {},
      compatibilities: featureCompatibilitiesSelector(state),
      appVersion: state.App.deviceInfo.APP_VERSION,
    });
    // Only the converted favourite is in store, not the cooker's full list. A falsy result means
    // that the copy failed.
    const isStored = await changeCookerFavorites(deviceId, { store });
    setDownloading(false);
    if (!isStored) {
      showMessage(t('favoriteFailedToDownload'));
      // Explain the failure if the cooker is full by now: another phone may have used the last free place.
      if (isFavoritesFull(deviceSelector(getStore().getState(), { deviceId })))
        showFullStorageModal(deviceId);
      // Return before isDownloaded is set and onStored is called, as both stand for a finished
      // copy.
      return;
    }
    setDownloaded(true);
    onStored(deviceId);
  }
  return { isDownloading, isDownloaded, downloadTo };
}
