import { useRef } from 'react';
import { getCookingSecondsLeft } from '@/base/catalogue/cookerStatus';
import { hasSameValues } from '@/base/fieldChanges';
import { useTrackedCommands } from '@/devices/cooks/commands/useTrackedCommands';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceNameSelector, deviceStateSelector, isDeviceRunningSelector } from '@/state/device/selectors';
import type { CookerState, DeviceRecord } from '@/state/device/types';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';

const NO_COOK: CookerState = {};

/** Returns functions that change a cook's settings. The user is notified if the cooker doesn't apply a change. */
export function useChangeCookSettings(deviceId: string) {
  const { updateCook, uniqueDeviceUpdateBulk } = useSliceActions('Device');
  const show = (settings: CookerState) =>
    uniqueDeviceUpdateBulk({ deviceId, updates: ['state'], values: [settings] });
  const getCook = () => deviceStateSelector(getStore().getState(), { deviceId }) ?? NO_COOK;

  /** The last change: the values of the changed settings before and after it. */
  const last = useRef<{ before: CookerState; after: CookerState }>(undefined);
  const { followSettings } = useTrackedCommands(deviceId, {
    onFailed({ isLatest }) {
      // Ignore this failure if the settings were changed again: the later change has its own command, which handles its
      // own failure.
      if (!isLatest) return;
      const { before = NO_COOK, after = NO_COOK } = last.current ?? {};
      const cook = getCook();
      // Revert the change, unless the cooker has reported other values in the meantime.
      if (hasSameValues(cook, after)) show(before);
    },
  });

  function send(data: CookerState) {
    const has =
      (values: CookerState) =>
      ({ state = NO_COOK }: DeviceRecord) =>
        hasSameValues(state, values);
    const requestId = followSettings({ values: { ...data }, has });
    updateCook({ deviceId, requestId, data: { ...data } });
  }
  return {
    /** Sends a change, but doesn't show it yet. Used by the switches, which move when the cooker reports the change. */
    send,
    /**
     * Returns the time with which the cooking time picker opens: `initialTime` in seconds, and `shown` as a setting,
     * rounded to whole minutes. Pass `shown` to `change`.
     */
    readTime() {
      const cook = getCook();
      const isRunning = isDeviceRunningSelector(getStore().getState(), { deviceId });
      // For a running cook, start with the remaining time. The cooker counts a new time from now, so the full time
      // would cook the food twice.
      const left = isRunning ? getCookingSecondsLeft(cook, Date.now()) : undefined;
      const initialTime = left === undefined ? undefined : Math.max(60, left);
      const shown = { cooking_time: Math.round((initialTime ?? cook.cooking_time ?? 0) / 60) * 60 };
      return { initialTime, shown };
    },
    /**
     * Shows a new value at once and sends it if a cook is running. `shown` holds the values with which the dialog
     * opened.
     */
    change(data: CookerState, shown: CookerState) {
      // Don't send a value that the user hasn't changed. It would overwrite another phone's change or make the cook
      // longer.
      if (hasSameValues(shown, data)) return;
      const state = getStore().getState();
      const isRunning = isDeviceRunningSelector(state, { deviceId });
      // Don't send while offline: the command would be lost, or arrive long after the app has reported a failure.
      const isOffline = isInternetReachableSelector(state) === false;
      if (isRunning && (isOffline || !isReachableSelector(state, { deviceId }))) {
        showCommandFailure(deviceNameSelector(state, { deviceId }));
        return;
      }
      const cook = getCook();
      const fields = Object.keys(data) as (keyof CookerState)[];
      const before = Object.fromEntries(fields.map((field) => [field, cook[field]]));
      last.current = { before, after: data };
      if (isRunning) send(data);
      show(data);
    },
  };
}
