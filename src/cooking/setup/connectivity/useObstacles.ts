/*
 * Decides what a press on an appliance or probe leads to and holds the state of the two questions
 * that may come first. `press` reads the current store, lets `getPressOutcome` judge the entry,
 * and then selects it, opens a question or explains the problem. The questions can follow each
 * other: closing the one about a disconnected cook leads to the one about reconnecting, and a
 * failed reconnection leads to `setUp`. Each such step goes through `later`, so that two dialogs
 * don't overlap.
 */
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
import { screenLocationSelector } from '@/state/screen/selectors';
import { useStable } from '@/ui/shared/useStable';
import type { DevicePress, SelectedDevice } from './entries';
import { getPressOutcome } from './pressOutcome';
import { useNotices } from './useNotices';

/**
 * Closing sets `isOpen` to false but keeps `entry`, so the dialog still has its ids while it
 * disappears and the follow-up step knows which entry it is about.
 */
interface Question {
  entry: SelectedDevice;
  isOpen: boolean;
}

interface Options {
  deviceType: string;
  /** Of the cook, in seconds. */
  estCookingTime: number;
  /** Whether the drawer that asks for the appliance still does. */
  isOpen: boolean;
  select: (entry: SelectedDevice) => void;
  /** Opens the next thing when the last one has gone. */
  later: (open: () => void) => void;
  /** Closes the drawer first. */
  leaveFor: (go: () => void) => void;
  setUp: (entry: SelectedDevice) => void;
}

/** Chooses what is pressed, or says what stands in its way and clears that: by two dialogs that the drawer draws. */
export function useObstacles(options: Options) {
  const { deviceType, estCookingTime, isOpen, select, later, leaveFor, setUp } = options;
  const isThermometer = thermometerTypes.includes(deviceType);
  const screen = useAppSelector(screenLocationSelector);
  const explain = useNotices({ deviceType, select, leaveFor });
  /** About a cook that stands in the way. */
  const [ending, setEnding] = useState<Question & { isAway: boolean }>();
  const [reconnecting, setReconnecting] = useState<Question>();

  const askToReconnect = useStable((entry: SelectedDevice) => {
    // Either may have changed while another dialog went.
    const isAway = !isReachableSelector(getStore().getState(), entry);
    if (isOpen && isAway) setReconnecting({ entry, isOpen: true });
  });

  function press({ status, selectedDevice: entry, isOwnCook }: DevicePress) {
    const { deviceId, subDeviceId: probeAddress } = entry;
    const state = getStore().getState();
    // `isEnding` isn't passed, so the user's own running cook gives 'askToEnd'. For anything but a
    // thermometer the cooking time is 0, which makes `getPressOutcome` choose an available entry
    // without checking batteries.
    const outcome = getPressOutcome({
      status,
      isProbe: !!probeAddress,
      isOwnCook,
      cookingTime: isThermometer ? estCookingTime : 0,
      probeLevel: probeBatteryLevelSelector(state, { probeAddress }),
      hubBattery: deviceBatterySelector(state, { deviceId }),
    });
    if (outcome === 'choose') select(entry);
    else if (outcome === 'askToReconnect') askToReconnect(entry);
    else if (outcome === 'askToEnd') {
      setEnding({ entry, isOpen: true, isAway: status === StatusEnum.InUseDisconnected });
    } else explain(outcome, entry);
  }

  return {
    press,
    ending: {
      open: !!ending?.isOpen,
      deviceId: ending?.entry.deviceId,
      probeAddress: ending?.entry.subDeviceId,
      onClosed() {
        // A repeated close, once the closed state has rendered, must not queue the reconnect
        // question again.
        if (!ending?.isOpen) return;
        setEnding({ ...ending, isOpen: false });
        // For a cook on a disconnected entry, ending it isn't enough to use the entry.
        // `askToReconnect` checks again when its turn comes, and stays silent if the entry is
        // reachable by then.
        if (ending.isAway) later(() => askToReconnect(ending.entry));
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
      // The updater form works on the latest state, and leaves it undefined if nothing was ever
      // asked.
      onClosed: () => setReconnecting((question) => question && { ...question, isOpen: false }),
      onFailed() {
        if (!reconnecting) return;
        setReconnecting({ ...reconnecting, isOpen: false });
        later(() => setUp(reconnecting.entry));
      },
    },
  };
}
