import { useRef } from 'react';
import { getCookingSecondsLeft } from '@/base/catalogue/cookerStatus';
import { hasFields } from '@/base/fieldChanges';
import { useJudgedCommands } from '@/devices/cooks/commands/useJudgedCommands';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceNameSelector, deviceStateSelector, isDeviceRunningSelector } from '@/state/device/selectors';
import type { CookState, DeviceRecord } from '@/state/device/types';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';

const NO_COOK: CookState = {};

/** Changes the running cook. The person who does it hears of it when the cooker doesn't follow. */
export function useCookerChange(deviceId: string) {
  const { updateCook, uniqueDeviceUpdateBulk } = useSliceActions('Device');
  const show = (settings: CookState) =>
    uniqueDeviceUpdateBulk({ deviceId, updates: ['state'], values: [settings] });
  const getCook = () => deviceStateSelector(getStore().getState(), { deviceId }) ?? NO_COOK;

  /** What was shown before the change, and what since. */
  const last = useRef<{ before: CookState; after: CookState }>(undefined);
  const { followSettings } = useJudgedCommands(deviceId, {
    onFailed({ isLatest }) {
      // What was changed since is its own command's affair.
      if (!isLatest) return;
      const { before = NO_COOK, after = NO_COOK } = last.current ?? {};
      const cook = getCook();
      // The cooker may have reported meanwhile what it really does.
      if (hasFields(cook, after)) show(before);
    },
  });

  function tell(data: CookState) {
    const has =
      (values: CookState) =>
      ({ state = NO_COOK }: DeviceRecord) =>
        hasFields(state, values);
    const requestId = followSettings({ values: { ...data }, has });
    updateCook({ deviceId, requestId, data: { ...data } });
  }
  return {
    /** The switch moves when the cooker says so. */
    tell,
    /** What the wheels for the cooking time begin with, in seconds, and how that reads as a setting. */
    readTime() {
      const cook = getCook();
      const isRunning = isDeviceRunningSelector(getStore().getState(), { deviceId });
      // What is set counts from then on: with the whole time on the wheels the food would cook it once more.
      const left = isRunning ? getCookingSecondsLeft(cook, Date.now()) : undefined;
      const initialTime = left === undefined ? undefined : Math.max(60, left);
      const shown = { cooking_time: Math.round((initialTime ?? cook.cooking_time ?? 0) / 60) * 60 };
      return { initialTime, shown };
    },
    /** Shows the new value at once. The dialog that gives it may have been open for long: `shown` is what it began with. */
    change(data: CookState, shown: CookState) {
      // Nothing to tell: by now the value may be another phone's, and less of a time is left.
      if (hasFields(shown, data)) return;
      const state = getStore().getState();
      const isRunning = isDeviceRunningSelector(state, { deviceId });
      // What is sent now would come to nothing, or to the cooker long after it was said to have failed.
      const isOffline = isInternetReachableSelector(state) === false;
      if (isRunning && (isOffline || !isReachableSelector(state, { deviceId }))) {
        showCommandFailure(deviceNameSelector(state, { deviceId }));
        return;
      }
      const cook = getCook();
      const fields = Object.keys(data) as (keyof CookState)[];
      const before = Object.fromEntries(fields.map((field) => [field, cook[field]]));
      last.current = { before, after: data };
      if (isRunning) tell(data);
      show(data);
    },
  };
}
