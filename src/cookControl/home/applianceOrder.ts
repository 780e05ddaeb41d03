import {
  showActiveApplianceCardsFirstSelector,
  sortedDeviceIdsSelector,
  uniqueDevicesSelector,
} from '@/state/device/selectors';
import { hasProcess } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

type HasCook = (id: string) => boolean;

/** Answers which appliances have a cook. */
export const askCooks = (state: RootState): HasCook => {
  const facts = { processes: uniqueProcessesSelector(state), devices: uniqueDevicesSelector(state) };
  return (deviceId) => hasProcess(facts, { deviceId });
};

/** In the user's order; a user who wants that sees those with a cook first. Compare the lists by their entries. */
export function shownDeviceIdsSelector(state: RootState): string[] {
  const ids = sortedDeviceIdsSelector(state);
  if (!showActiveApplianceCardsFirstSelector(state)) return ids;
  const hasCook = askCooks(state);
  return [...ids.filter(hasCook), ...ids.filter((id) => !hasCook(id))];
}

/** Whether a card with a cook stands below one without. */
export function isActiveBelowIdle(ids: readonly string[], hasCook: HasCook): boolean {
  const firstIdle = ids.findIndex((id) => !hasCook(id));
  return firstIdle >= 0 && ids.slice(firstIdle).some(hasCook);
}
