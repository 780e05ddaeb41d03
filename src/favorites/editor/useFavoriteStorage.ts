import { useState } from 'react';
import { convertIosSmartPunctuation } from '@/base/text';
import { ScreenVariantEnum } from '@/cooking/setup/SaveFavoriteDrawer';
import { changeCookerFavorites } from '@/devices/management/changeCookerFavorites';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { useTranslation } from '@/i18n/useTranslation';
import { useSlice } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { deviceFavoritesSelector, deviceNameSelector } from '@/state/device/selectors';
import { useFinished } from '@/ui/shared/useFinished';
import type { EditorParams, FavoriteData } from './editorParams';
import type { logFavorite } from './favoriteAnalytics';
import { hasSameVisibleSettings } from './favoriteEdits';
import { useSetTimeout } from './useSetTimeout';

/** Time for which the button shows that the changes are saved. */
const SAVED_MS = 600;

/**
 * Returns whether the cooker has another favourite with this name. Compares the names with plain punctuation, as
 * cookers store them.
 */
export function isNameTaken(deviceId: string, { id, name }: FavoriteData): boolean {
  const plain = convertIosSmartPunctuation(name);
  const favorites = deviceFavoritesSelector(getStore().getState(), { deviceId }) ?? [];
  return favorites.some((other) => other.name === plain && (!id || other.id !== id));
}

type StorageAction = 'update' | 'copy' | 'delete';

interface Options {
  params: EditorParams;
  data: FavoriteData;
  /** Whether the user has changed a temperature. The estimated time is then not saved, because it no longer applies. */
  isTemperatureEdited: boolean;
  showMessage: (text?: string) => void;
  logFavoriteEvent: (event: Parameters<typeof logFavorite>[0]['event']) => void;
  onDeleteEnd: (isDeleted: boolean) => void;
}

/**
 * Returns functions that save changes to a favourite on the cooker or in the account, copy the favourite from the
 * cooker to the account, or delete it.
 */
export function useFavoriteStorage({
  params,
  data,
  isTemperatureEdited,
  showMessage,
  logFavoriteEvent,
  onDeleteEnd,
}: Options) {
  const { calculationId = '', deviceId = '', modelNumber, favoriteIndex = 0, variant } = params;
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const { sliceState, sliceActions } = useSlice('Favorite');
  const { savingAppFave, deletingAppFave, favoriteCalculationError } = sliceState;
  const later = useSetTimeout();
  const isInApp = variant === ScreenVariantEnum.Favorite;

  const [saved, setSaved] = useState(params.data);
  /**
   * Running request of this editor, with the settings that were sent. The state in the store may also describe the
   * request of another screen.
   */
  const [running, setRunning] = useState<{ action: StorageAction; sent: FavoriteData }>();
  const [isUpdated, setUpdated] = useState(false);
  const [isCopied, setCopied] = useState(false);

  function begin(action: StorageAction) {
    // Remove the message of the previous attempt.
    showMessage();
    setRunning({ action, sent: data });
  }
  function end(action: StorageAction, sent: FavoriteData) {
    if (action === 'delete') return onDeleteEnd(true);
    if (action === 'copy') return setCopied(true);
    setSaved(sent);
    setUpdated(true);
    later(() => setUpdated(false), SAVED_MS);
  }

  function fail(action: StorageAction, text: string | undefined) {
    if (action === 'delete') onDeleteEnd(false);
    showMessage(text);
  }

  useFinished(savingAppFave || deletingAppFave, () => {
    // Ignore requests of other screens. For a favourite on a cooker, only copying it sends a request to the account.
    if (!running || (!isInApp && running.action !== 'copy')) return;
    setRunning(undefined);
    if (!favoriteCalculationError) return end(running.action, running.sent);
    fail(running.action, getServiceErrorText({ message: favoriteCalculationError }));
    sliceActions.clearFaveCalculationError();
  });

  const getBody = () => {
    const { total_time, ...rest } = data;
    const settings = isTemperatureEdited ? rest : data;
    return { name: data.name ?? '', model_number: modelNumber, data: settings };
  };

  async function changeCooker(action: 'update' | 'delete') {
    begin(action);
    const name = convertIosSmartPunctuation(data.name ?? '');
    const change = action === 'update' ? { store: [{ ...data, name }] } : { remove: [data.id] };
    const isDone = await changeCookerFavorites(deviceId, change);
    setRunning(undefined);
    if (!isDone) return fail(action, t(action === 'update' ? 'favoriteFailedToDownload' : 'failedToUpdate'));
    logFavoriteEvent(action === 'update' ? 'deviceUpdated' : 'deviceDeleted');
    end(action, data);
  }

  return {
    hasChanges: !hasSameVisibleSettings(data, saved),
    isUpdating: running?.action === 'update',
    isUpdated,
    isCopying: running?.action === 'copy',
    isCopied,
    isDeleting: running?.action === 'delete',
    update() {
      if (running) return;
      if (isInApp) {
        begin('update');
        const favoriteCalculationBody = getBody();
        sliceActions.updateFavoriteCalculation({
          calculationId,
          favoriteCalculationBody,
          index: favoriteIndex,
        });
        logFavoriteEvent('appUpdated');
      } else if (!data.name) showMessage(t('favoriteNameBlank'));
      else if (isNameTaken(deviceId, data)) {
        const deviceName = deviceNameSelector(getStore().getState(), { deviceId });
        showMessage(t('favoriteNameExists', { deviceName }));
      } else void changeCooker('update');
    },
    copyToApp() {
      if (running) return;
      begin('copy');
      sliceActions.postFavoriteCalculation(getBody());
    },
    remove() {
      if (running) return;
      if (!isInApp) return void changeCooker('delete');
      begin('delete');
      sliceActions.deleteFavoriteCalculation({ calculationId });
    },
  };
}
