/*
 * Starts a favourite and opens the screen of the running cook. runOn sends cookers through cookOn
 * and thermometers through the Calculator slice, while bake leaves the choice of an oven to
 * useRepeatOvenCook. The three ways end in show, which vibrates and changes the screen a moment
 * later. The probes and sentCook states record what this editor has started, so that results are
 * matched to it and a second cooker start is held back.
 */
import { useState } from 'react';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { useOutgoingCook } from '@/cooking/cooker/setCook/useOutgoingCook';
import { useRepeatOvenCook } from '@/cooking/oven/again/useRepeatOvenCook';
import type { SelectedDevice } from '@/cooking/setup/connectivity/entries';
import { useCookStart } from '@/cooking/setup/useCookStart';
import { useLateProbeStarts } from '@/cooking/setup/useLateProbeStarts';
import {
  resetToCookControlMain,
  resetToCookerControl,
  resetToLiveCook,
} from '@/navigation/navigationService';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { notificationSuccess } from '@/platform/haptics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { userIdSelector } from '@/state/auth/selectors';
import { presetStartStateSelector } from '@/state/calculator/selectors';
import { deviceSelector, featureCompatibilitiesSelector } from '@/state/device/selectors';
import { useFinished } from '@/ui/shared/useFinished';
import type { EditorParams, FavoriteData } from './editorParams';
import { getFavoriteCookValue } from './favoriteCook';
import { useSetTimeout } from './useSetTimeout';

/** Delay between the vibration that confirms the start and the next screen. */
const SHOW_MS = 600;

interface Options {
  params: EditorParams;
  data: FavoriteData;
  /**
   * Called by bake and runOn before anything is started, but not when runOn returns early.
   */
  onBegin: () => void;
}

/** Returns functions that start a favourite on a cooker, with probes or in an oven, and then open the cook. */
export function useFavoriteRun({ params: { modelNumber, variant }, data, onBegin }: Options) {
  const { startCook } = useSliceActions('Device');
  const { calculatorSetThermometers } = useSliceActions('Calculator');
  const { isFocused } = useAppNavigation();
  const later = useSetTimeout();
  const { loading: isAnyStarting = false, data: isStarted, error } = useAppSelector(presetStartStateSelector);
  /** Probes whose cooks this editor has started. The state in the store may also describe the start of a preset. */
  const [probes, setProbes] = useState<readonly SelectedDevice[]>();
  // Set while a cook is on its way to a cooker, and undefined otherwise.
  const [sentCook, setSentCook] = useOutgoingCook();
  const ovenStart = useCookStart();

  // Vibrates at once, but checks the focus only when the timer fires, so leaving during the 600 ms
  // also cancels the change of screen.
  const show = (open: () => void) => {
    notificationSuccess();
    // Stay on the current screen if the user has left the editor.
    later(() => isFocused() && open(), SHOW_MS);
  };
  // Reached from two sides, a finished start and a late one. Without probes of this editor it does
  // nothing.
  function showProbes() {
    if (!probes) return;
    // The first probe decides the destination: one probe opens its live cook, while two or more
    // open the control screen of the first one's device.
    const [{ deviceId = '', subDeviceId: probeAddress = '' } = {}, ...others] = probes;
    // Once cleared, a later call finds no probes and doesn't open the screen again.
    setProbes(undefined);
    show(() =>
      others.length > 0 ? resetToCookControlMain(deviceId) : resetToLiveCook({ deviceId, probeAddress }),
    );
  }
  // After a failure the probes stay set, because the returned error is read from the store only
  // while they are. Clearing them here would hide it.
  useFinished(isAnyStarting, () => {
    if (isStarted && !error) showProbes();
  });
  const beginOn = useLateProbeStarts({ settings: data, onLateStart: showProbes });

  const oven = useRepeatOvenCook({
    cook: { type: data.category, data },
    modelNumber,
    start: ovenStart.start,
    // The promise resolves without waiting for the timer in show.
    show: async (open) => show(open),
  });

  function cookOn(deviceId: string) {
    const state = getStore().getState();
    const cook = getFavoriteCookValue({
      calculationData: data,
      userId: userIdSelector(state) ?? '',
      variant,
      device: deviceSelector(state, { deviceId }) ?? {},
      featureCompatibilities: featureCompatibilitiesSelector(state),
      appVersion: state.App.deviceInfo.APP_VERSION,
    });
    // The record carries the same cook.command that startCook sends as its requestId, so both
    // refer to one cook.
    setSentCook({
      deviceId,
      checkCommand: cook.command,
      historyPayload: { type: COOKING_CATEGORY.FAVORITE, modelNumber, data: { state: cook } },
    });
    startCook({ deviceId, requestId: cook.command, data: cook, notifiesAllPhones: true });
  }

  return {
    isStarting: (!!probes && isAnyStarting) || ovenStart.isStarting || oven.hasCook,
    error: probes ? error : ovenStart.error,
    /** Lets the user choose the oven, and a probe if the cook ends at a food temperature. */
    bake() {
      onBegin();
      return oven.choose();
    },
    sentCook: sentCook && {
      ...sentCook,
      onSuccess() {
        const { deviceId } = sentCook;
        // Clearing the record also lets runOn accept another start.
        setSentCook(undefined);
        show(() => resetToCookerControl({ deviceId, modelNumber }));
      },
      onClosed: () => setSentCook(undefined),
    },
    runOn(devices: readonly SelectedDevice[]) {
      const [first] = devices;
      // An empty selection starts nothing, and neither does a second call while a cook is still
      // being sent.
      if (!first || sentCook) return;
      onBegin();
      if (!thermometerTypes.includes(modelNumber)) return cookOn(first.deviceId);
      // Stored with the start request, because showProbes needs them to pick the screen when the
      // start finishes.
      setProbes(devices);
      calculatorSetThermometers({
        selectedDevices: beginOn(devices),
        resultData: { sendResults: data, notifications: data.notifications ?? [] },
        isFavorite: true,
      });
    },
  };
}
