import {
  showActiveApplianceCardsFirstSelector,
  sortedDeviceIdsSelector,
  uniqueDevicesSelector,
} from '@/state/device/selectors';
import { hasProcess } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

type HasCook = (id: string) => boolean;

export const createHasCook = (state: RootState): HasCook => {
  const cookData = { processes: uniqueProcessesSelector(state), devices: uniqueDevicesSelector(state) };
  return (deviceId) => hasProcess(cookData, { deviceId });
};

/**
 * Returns the ids of the appliances in the user's order. With "active first" on, those with a cook come first. The
 * array is new each time, so compare its entries with `shallowEqual`.
 */
export function shownDeviceIdsSelector(state: RootState): string[] {
  const ids = sortedDeviceIdsSelector(state);
  if (!showActiveApplianceCardsFirstSelector(state)) return ids;
  const hasCook = createHasCook(state);
  return [...ids.filter(hasCook), ...ids.filter((id) => !hasCook(id))];
}

/** Whether a card with a cook is below one without. */
export function isActiveBelowIdle(ids: readonly string[], hasCook: HasCook): boolean {
  const firstIdle = ids.findIndex((id) => !hasCook(id));
  return firstIdle >= 0 && ids.slice(firstIdle).some(hasCook);
}
