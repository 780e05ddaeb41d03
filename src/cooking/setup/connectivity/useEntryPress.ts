import { useState } from 'react';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { StatusEnum } from '@/state/device/connectivity';
import { probeBatteryLevelSelector } from '@/state/device/probeSelectors';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceBatterySelector } from '@/state/device/selectors';
import { findActiveCookId } from '@/state/process/ending';
import { isCookEndingSelector } from '@/state/process/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import type { PressedDevice, SelectedDevice } from './entries';
import { getPressOutcome } from './pressOutcome';
import { useChoiceProblemDialog } from './useChoiceProblemDialog';

interface DialogState {
  entry: SelectedDevice;
  isOpen: boolean;
}

interface Options {
  deviceType: string;
  /** Estimated length of the cook, in seconds. */
  estCookingTime: number;
  isOpen: boolean;
  select: (entry: SelectedDevice) => void;
  /** Calls `open` when the previous drawer or dialog has closed. */
  later: (open: () => void) => void;
  /** Closes the drawer, then calls `next`. */
  closeThen: (next: () => void) => void;
  setUp: (entry: SelectedDevice) => void;
}

/**
 * Returns `press`, which handles a press on an entry. It chooses the entry, or opens a dialog about why that isn't
 * possible yet. Also returns the props of the two dialogs that the drawer renders.
 */
export function useEntryPress(options: Options) {
  const { deviceType, estCookingTime, isOpen, select, later, closeThen, setUp } = options;
  const isThermometer = thermometerTypes.includes(deviceType);
  const screen = useAppSelector(screenLocationSelector);
  const explain = useChoiceProblemDialog({ deviceType, select, closeThen });
  /** Question whether to end the current cook of an entry. */
  const [ending, setEnding] = useState<DialogState & { isDisconnected: boolean }>();
  const [reconnecting, setReconnecting] = useState<DialogState>();

  const showReconnectDialog = useStableCallback((entry: SelectedDevice) => {
    // Check again before asking. While another dialog was closing, the drawer may have closed or the appliance may have
    // reconnected.
    const isDisconnected = !isReachableSelector(getStore().getState(), entry);
    if (isOpen && isDisconnected) setReconnecting({ entry, isOpen: true });
  });

  function press({ status, selectedDevice: entry, isOwnCook }: PressedDevice) {
    const { deviceId, subDeviceId: probeAddress } = entry;
    const state = getStore().getState();
    const outcome = getPressOutcome({
      status,
      isProbe: !!probeAddress,
      isOwnCook,
      isEnding: isCookEndingSelector(state, {
        sessionId: findActiveCookId(state, { deviceId, probeAddress }),
      }),
      cookingTime: isThermometer ? estCookingTime : 0,
      probeLevel: probeBatteryLevelSelector(state, { probeAddress }),
      hubBattery: deviceBatterySelector(state, { deviceId }),
    });
    if (outcome === 'choose') select(entry);
    else if (outcome === 'askToReconnect') showReconnectDialog(entry);
    else if (outcome === 'askToEnd') {
      setEnding({ entry, isOpen: true, isDisconnected: status === StatusEnum.InUseDisconnected });
    } else explain(outcome, entry);
  }

  return {
    press,
    ending: {
      open: !!ending?.isOpen,
      deviceId: ending?.entry.deviceId,
      probeAddress: ending?.entry.subDeviceId,
      onClosed() {
        if (!ending?.isOpen) return;
        setEnding({ ...ending, isOpen: false });
        if (ending.isDisconnected) later(() => showReconnectDialog(ending.entry));
      },
      onEnd: () => ending && select(ending.entry),
    },
    reconnecting: {
      isOpen: !!reconnecting?.isOpen,
      deviceId: reconnecting?.entry.deviceId ?? '',
      isThermometer,
      onConnect: () =>
        logClick(screen, {
          screen_context: 'connectivity_drawer',
          component_name: ComponentNames.status_modal_reconnect_button,
          feature_code: 'onboarding',
        }),
      onClosed: () => setReconnecting((question) => question && { ...question, isOpen: false }),
      onFailed() {
        if (!reconnecting) return;
        setReconnecting({ ...reconnecting, isOpen: false });
        later(() => setUp(reconnecting.entry));
      },
    },
  };
}
