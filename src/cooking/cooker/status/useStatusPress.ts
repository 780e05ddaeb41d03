/*
 * Runs the step behind the status banner's button and reports whether a reconnect is going on. The
 * hook collects its slice actions, navigation and dialogs in a table keyed by PressStep, and press
 * calls the matching entry. Most steps hand over and return at once, while the firmware retry
 * keeps the time of its last start between renders. A failed reconnect continues in a callback,
 * which opens the connection flow only while the screen has focus.
 */
import { useRef } from 'react';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ReconnectSuccessConfig, useReconnect } from '@/devices/bluetooth/useReconnect';
import { useJudgedCommands } from '@/devices/cooks/commands/useJudgedCommands';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick, logEvent } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { openSettings } from '@/platform/permissions';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { modelNumberSelector } from '@/state/device/selectors';
import { useAppRating } from '@/state/hooks/useAppRating';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { PressStep } from './pressStep';

/** Several presses in this time ask for one update. */
const RETRY_PAUSE_MS = 3000;
/** The devices service hears of an update a moment after the appliance. */
const STATUS_DELAY_MS = 1000;

/**
 * What the caller supplies: the appliance that the steps act on, and the function that opens the
 * settings of a new cook.
 */
interface Target {
  deviceId: string;
  categoryId: string;
  handleOpenSetCook: () => void;
}

/** What the button of the status banner does. */
export function useStatusPress({ deviceId, categoryId, handleOpenSetCook }: Target) {
  const { t } = useTranslation('portal', { keyPrefix: 'timeDriftNoticeModal' });
  const { navigate, isFocused } = useAppNavigation();
  const device = useSliceActions('Device');
  const { connectClient } = useSliceActions('Wifi');
  const { endCook } = useSliceActions('Process');
  const model_number = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const commands = useJudgedCommands(deviceId);
  const { handleAppRating } = useAppRating();
  const { isReconnecting, startManualReconnect } = useReconnect({
    deviceId,
    reconnectSuccessConfig: ReconnectSuccessConfig.WIFI_ONLY,
    onReconnectFailCallback() {
      // A person who has gone on to something else isn't led away from it.
      if (isFocused()) device.connect({ deviceId, deviceCategory: categoryId, isReconnect: true });
    },
  });

  // Kept in a ref because the time must survive renders but is never drawn. The starting value
  // makes the first press pass the check.
  const lastRetry = useRef(Number.NEGATIVE_INFINITY);
  function retryUpdate() {
    // performance.now doesn't jump when the phone's clock is changed, so the pause keeps its
    // length.
    const now = performance.now();
    // Presses at 0, 1000 and 3000 ms start two updates: the second press is 1000 ms after the
    // first and is dropped, the third is exactly 3000 ms after it and passes.
    if (now - lastRetry.current < RETRY_PAUSE_MS) return;
    lastRetry.current = now;
    device.ota({ deviceId });
    setTimeout(device.getOtaStatus, STATUS_DELAY_MS, deviceId);
  }

  // Adding a PressStep without an entry here is a type error, so press finds a function for each
  // step.
  const steps: Record<PressStep, () => void> = {
    explainClock: () =>
      modalPortal.show('InfoModal', {
        size: 'large',
        title: t('title'),
        description: t('description'),
        buttons: [{ text: t('button2'), closeOnPress: true, onPress: openSettings }],
      }),
    updateApp: () => modalPortal.show('AppUpdateModal', { deviceId }),
    connectCloud: () => connectClient(),
    // Starts the reconnect before logging it. The result arrives later, through isReconnecting or
    // the failure callback above.
    reconnect() {
      startManualReconnect();
      logEvent('reconnect_appliance', { screen_location: 'smart_button' });
    },
    closeCook() {
      endCook({ deviceId, isFinished: true });
      // A person who has just cooked something may say how they like the app.
      handleAppRating();
    },
    retryUpdate,
    // Two places store whether the update is new. Clearing just one would leave the other still
    // saying so.
    confirmUpdate() {
      device.updateOtaStatus({ deviceId, ota: { is_new: false } });
      device.updateDevice({ deviceId, device: { ota_session: { is_new: false } } });
    },
    // follow comes first because resumeCook has to carry its request id. A report that still says
    // PREHEAT_DONE, or has no state, doesn't fulfil the condition.
    goOn() {
      const requestId = commands.follow(
        ({ state }) => !!state && state.operating_state !== OPERATING_STATE.PREHEAT_DONE,
      );
      device.resumeCook({ deviceId, requestId });
    },
    // Leaves the decision to the dialog, whereas endCook below ends the cook at once.
    askToEnd: () => modalPortal.show('EndCookModal', { deviceId }),
    endCook: () => endCook({ deviceId }),
    registerProbes: () =>
      navigate(SCREENS.ONBOARDING_MODAL, {
        screen: SCREENS.ACCESSORY_SETUP,
        params: { deviceId, popToTop: true, analytics: { screen_content_id: deviceId, model_number } },
      }),
    // Opens the settings first, then logs the press with the content "standby".
    setCook() {
      handleOpenSetCook();
      logClick(SCREENS.COOKER_CONTROL, {
        component_name: ComponentNames.appliance_control_status,
        component_content: 'standby',
        feature_code: 'cook_control',
        component_content_id: deviceId,
        model_number,
      });
    },
  };
  return { isReconnecting, press: (step: PressStep) => steps[step]() };
}
