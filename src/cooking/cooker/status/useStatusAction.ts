/*
 * Turns the action chosen for the status banner into its effect: a slice action, a dialog, a
 * screen or a reconnect. The hook builds a table with one function per StatusAction, and the
 * returned press function looks up the action and runs it. Commands and events carry the deviceId
 * of the target. Reconnecting has a second stage, because a failed attempt leads to the full
 * connection flow if the screen is still focused.
 */
import { useRef } from 'react';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ReconnectSuccessConfig, useReconnect } from '@/devices/bluetooth/useReconnect';
import { useTrackedCommands } from '@/devices/cooks/commands/useTrackedCommands';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick, logEvent } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { openSettings } from '@/platform/permissions';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { modelNumberSelector } from '@/state/device/selectors';
import { useAppRating } from '@/state/hooks/useAppRating';
import { useCloudReconnect } from '@/state/hooks/useCloudReconnect';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { StatusAction } from './statusAction';

/** Time in ms within which further presses don't start another firmware update. */
const RETRY_PAUSE_MS = 3000;
/**
 * Time in ms to wait before asking the devices service about a firmware update. The service learns of the update a
 * moment after the appliance.
 */
const STATUS_DELAY_MS = 1000;

/**
 * The category is needed only when a failed reconnect goes on to the connection flow.
 */
interface Target {
  deviceId: string;
  categoryId: string;
  handleOpenSetCook: () => void;
}

/**
 * Returns a function that runs an action of the status banner's button, and whether the app is reconnecting to the
 * appliance.
 */
export function useStatusAction({ deviceId, categoryId, handleOpenSetCook }: Target) {
  const { t } = useTranslation('portal', { keyPrefix: 'timeDriftNoticeModal' });
  const { navigate, isFocused } = useAppNavigation();
  // These are the actions of the device slice, not the appliance's record.
  const device = useSliceActions('Device');
  const reconnectCloud = useCloudReconnect();
  const { endCook } = useSliceActions('Process');
  const model_number = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const commands = useTrackedCommands(deviceId);
  const { handleAppRating } = useAppRating();
  const { isReconnecting, startManualReconnect } = useReconnect({
    deviceId,
    reconnectSuccessConfig: ReconnectSuccessConfig.WIFI_ONLY,
    onReconnectFailCallback() {
      // Don't navigate if the user has left this screen.
      if (isFocused()) device.connect({ deviceId, deviceCategory: categoryId, isReconnect: true });
    },
  });

  // Negative infinity lets the first press through, because the difference to it is infinite. A
  // ref keeps the time across renders without causing one.
  const lastRetry = useRef(Number.NEGATIVE_INFINITY);
  function retryUpdate() {
    const now = performance.now();
    // After a press at 10000 ms, one at 12999 ms is ignored and one at 13000 ms starts an update.
    // Ignored presses don't extend the pause, because the time is stored below this check.
    if (now - lastRetry.current < RETRY_PAUSE_MS) return;
    lastRetry.current = now;
    device.ota({ deviceId });
    // setTimeout passes the deviceId on to getOtaStatus as its argument.
    setTimeout(device.getOtaStatus, STATUS_DELAY_MS, deviceId);
  }

  // The Record type makes the compiler reject the table if a StatusAction has no entry.
  const steps: Record<StatusAction, () => void> = {
    explainClock: () =>
      modalPortal.show('InfoModal', {
        size: 'large',
        title: t('title'),
        description: t('description'),
        buttons: [{ text: t('button2'), closeOnPress: true, onPress: openSettings }],
      }),
    updateApp: () => modalPortal.show('AppUpdateModal', { deviceId }),
    connectCloud: reconnectCloud,
    reconnect() {
      startManualReconnect();
      logEvent('reconnect_appliance', { screen_location: 'smart_button' });
    },
    // Unlike endCook below, this marks the cook as finished and then brings in the app rating.
    closeCook() {
      endCook({ deviceId, isFinished: true });
      handleAppRating();
    },
    retryUpdate,
    // The is_new flag is held both in the update status and in the device's ota_session, so both
    // are cleared together.
    confirmUpdate() {
      device.updateOtaStatus({ deviceId, ota: { is_new: false } });
      device.updateDevice({ deviceId, device: { ota_session: { is_new: false } } });
    },
    // The request id must exist before the command is sent. The condition is met once a reported
    // state is no longer PREHEAT_DONE; a record without a state doesn't count.
    goOn() {
      const requestId = commands.follow(
        ({ state }) => !!state && state.operating_state !== OPERATING_STATE.PREHEAT_DONE,
      );
      device.resumeCook({ deviceId, requestId });
    },
    // Opens the dialog only; the cook isn't ended here.
    askToEnd: () => modalPortal.show('EndCookModal', { deviceId }),
    endCook: () => endCook({ deviceId }),
    registerProbes: () =>
      navigate(SCREENS.ONBOARDING_MODAL, {
        screen: SCREENS.ACCESSORY_SETUP,
        params: { deviceId, popToTop: true, analytics: { screen_content_id: deviceId, model_number } },
      }),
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
  return { isReconnecting, press: (step: StatusAction) => steps[step]() };
}
