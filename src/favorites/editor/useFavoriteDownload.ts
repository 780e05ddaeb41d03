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
import { isNameTaken } from './useFavoriteStoring';

interface Options {
  data: FavoriteData;
  say: (text?: string) => void;
  /** It is on its way, and somebody should see that. */
  onBegin: () => void;
  onStored: (deviceId: string) => void;
}

/** Copies a favourite of the account to a cooker. */
export function useFavoriteDownload({ data, say, onBegin, onStored }: Options) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const { t: ask } = useTranslation('portal', { keyPrefix: 'fullStorageModal' });
  const { push } = useAppNavigation();
  const [isDownloading, setDownloading] = useState(false);
  const [isDownloaded, setDownloaded] = useState(false);

  const askForRoom = (deviceId: string) =>
    modalPortal.show('InfoModal', {
      size: 'small',
      title: ask('title'),
      description: ask('description'),
      buttons: [
        { text: ask('back'), closeOnPress: true },
        {
          text: ask('favorites'),
          color: 'textAccent',
          closeOnPress: true,
          onPress: () => push(SCREENS.SEE_ALL_FAVORITE_CALCULATIONS, { deviceId }),
        },
      ],
    });

  async function downloadTo(deviceId: string) {
    const state = getStore().getState();
    const device = deviceSelector(state, { deviceId });
    if (isDownloading) return;
    if (!data.name) return say(t('favoriteNameBlank'));
    if (isFavoritesFull(device)) return askForRoom(deviceId);
    if (isNameTaken(deviceId, { name: data.name })) {
      return say(t('favoriteNameExists', { deviceName: deviceNameSelector(state, { deviceId }) }));
    }
    say();
    onBegin();
    setDownloading(true);
    const { favorites: store } = getFavoriteSendData(data, {
      deviceDevice: device?.device ?? {},
      compatibilities: featureCompatibilitiesSelector(state),
      appVersion: state.App.deviceInfo.APP_VERSION,
    });
    const isStored = await changeCookerFavorites(deviceId, { store });
    setDownloading(false);
    if (!isStored) {
      say(t('favoriteFailedToDownload'));
      // Another phone may have taken the last place.
      if (isFavoritesFull(deviceSelector(getStore().getState(), { deviceId }))) askForRoom(deviceId);
      return;
    }
    setDownloaded(true);
    onStored(deviceId);
  }
  return { isDownloading, isDownloaded, downloadTo };
}
