/*
 * Saves, copies and deletes an edited favourite, either in the account or on a cooker. The variant
 * decides the place: account requests go through the Favorite slice and finish in the useFinished
 * callback, while cooker changes are awaited in changeCooker. Both ways begin with begin and
 * finish with end or fail, and running blocks a second request in between. The saved state is what
 * the current settings are compared with to tell whether there are changes.
 */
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
import { isSameFavorite } from './favoriteEdits';
import { useLater } from './useLater';

/** How long the button says that the changes are saved. */
const SAVED_MS = 600;

/** Whether a cooker keeps another favourite of this name, which it writes in plain marks. */
export function isNameTaken(deviceId: string, { id, name }: FavoriteData): boolean {
  // Both sides have to be in the cooker's plain punctuation, or a name typed with a curly
  // apostrophe wouldn't match its stored form.
  const plain = convertIosSmartPunctuation(name);
  const favorites = deviceFavoritesSelector(getStore().getState(), { deviceId }) ?? [];
  // A favourite doesn't clash with itself: with id 7, an entry 7 of the same name is skipped, but
  // an entry 9 counts. Without an id, every entry of that name counts.
  return favorites.some((other) => other.name === plain && (!id || other.id !== id));
}

/**
 * A copy always goes to the account. The other two go to wherever the favourite is kept.
 */
type Deed = 'update' | 'copy' | 'delete';

interface Options {
  params: EditorParams;
  data: FavoriteData;
  /** The time that was estimated for other temperatures isn't saved. */
  isTemperatureEdited: boolean;
  /**
   * Shows a text to the user, or removes the current one when called without a text.
   */
  say: (text?: string) => void;
  tell: (event: Parameters<typeof logFavorite>[0]['event']) => void;
  onDeleteEnd: (isDeleted: boolean) => void;
}

/** Saves an edited favourite where it is kept, copies it from the cooker to the account, and deletes it. */
export function useFavoriteStoring({ params, data, isTemperatureEdited, say, tell, onDeleteEnd }: Options) {
  const { calculationId = '', deviceId = '', modelNumber, favoriteIndex = 0, variant } = params;
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const { sliceState, sliceActions } = useSlice('Favorite');
  const { savingAppFave, deletingAppFave, favoriteCalculationError } = sliceState;
  const later = useLater();
  const isInApp = variant === ScreenVariantEnum.Favorite;

  // Starts as the favourite that was opened, and moves on only when an update succeeds.
  const [saved, setSaved] = useState(params.data);
  /** What runs for this editor, with the settings as they were sent; other screens save favourites too. */
  const [running, setRunning] = useState<{ deed: Deed; sent: FavoriteData }>();
  const [isUpdated, setUpdated] = useState(false);
  const [isCopied, setCopied] = useState(false);

  function begin(deed: Deed) {
    // What the last attempt had to say is over.
    say();
    // Keeps the settings as sent, because the user can go on editing before an account request
    // finishes.
    setRunning({ deed, sent: data });
  }
  function end(deed: Deed, sent: FavoriteData) {
    if (deed === 'delete') return onDeleteEnd(true);
    if (deed === 'copy') return setCopied(true);
    // Takes the sent settings, not the current ones. If a cook time of 600 was sent and is 900 by
    // now, the comparison is with 600, so the later edit isn't taken for saved.
    setSaved(sent);
    setUpdated(true);
    // Only the sign for an update goes away again. Nothing here resets isCopied.
    later(() => setUpdated(false), SAVED_MS);
  }

  function fail(deed: Deed, text: string | undefined) {
    // The caller hears of a failed deletion as well, in addition to the message.
    if (deed === 'delete') onDeleteEnd(false);
    say(text);
  }

  useFinished(savingAppFave || deletingAppFave, () => {
    // A cooker's own favourites are changed and deleted without the account.
    if (!running || (!isInApp && running.deed !== 'copy')) return;
    // Release the block before the result is handled, whether the request succeeded or failed.
    setRunning(undefined);
    if (!favoriteCalculationError) return end(running.deed, running.sent);
    fail(running.deed, getServiceErrorText({ message: favoriteCalculationError }));
    // Cleared only after its text has been read for the message.
    sliceActions.clearFaveCalculationError();
  });

  const getBody = () => {
    // Taking total_time out makes a new object, so the edited data itself keeps it. The shorter
    // object is used only after a temperature change.
    const { total_time, ...rest } = data;
    const settings = isTemperatureEdited ? rest : data;
    return { name: data.name ?? '', model_number: modelNumber, data: settings };
  };

  async function changeCooker(deed: 'update' | 'delete') {
    begin(deed);
    // Written in plain punctuation, which is the form that isNameTaken compares with.
    const name = convertIosSmartPunctuation(data.name ?? '');
    const change = deed === 'update' ? { store: [{ ...data, name }] } : { remove: [data.id] };
    const isDone = await changeCookerFavorites(deviceId, change);
    // Needed here because the useFinished callback skips a cooker's updates and deletions. Without
    // it, running would block every later action.
    setRunning(undefined);
    if (!isDone) return fail(deed, t(deed === 'update' ? 'favoriteFailedToDownload' : 'failedToUpdate'));
    tell(deed === 'update' ? 'deviceUpdated' : 'deviceDeleted');
    // This is still the data of the render that started the request, so it equals what begin
    // recorded as sent.
    end(deed, data);
  }

  return {
    hasChanges: !isSameFavorite(data, saved),
    isUpdating: running?.deed === 'update',
    isUpdated,
    isCopying: running?.deed === 'copy',
    isCopied,
    isDeleting: running?.deed === 'delete',
    update() {
      if (running) return;
      // The account is updated by calculationId and index. The checks for a blank or taken name
      // below apply to a cooker's favourite, whose names are compared within that cooker.
      if (isInApp) {
        begin('update');
        const favoriteCalculationBody = getBody();
        sliceActions.updateFavoriteCalculation({
          calculationId,
          favoriteCalculationBody,
          index: favoriteIndex,
        });
        // Reported as soon as the request is dispatched, while the cooker's events wait for a
        // successful result.
        tell('appUpdated');
      } else if (!data.name) say(t('favoriteNameBlank'));
      else if (isNameTaken(deviceId, data)) {
        const deviceName = deviceNameSelector(getStore().getState(), { deviceId });
        say(t('favoriteNameExists', { deviceName }));
      } else void changeCooker('update');
    },
    copyToApp() {
      if (running) return;
      begin('copy');
      sliceActions.postFavoriteCalculation(getBody());
    },
    remove() {
      if (running) return;
      // changeCooker calls begin itself, so this has to return before the begin below.
      if (!isInApp) return void changeCooker('delete');
      begin('delete');
      sliceActions.deleteFavoriteCalculation({ calculationId });
    },
  };
}
