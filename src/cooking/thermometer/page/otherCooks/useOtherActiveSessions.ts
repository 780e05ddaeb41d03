/*
 * Finds the running cooks to offer beside the one on the screen. A selector filters the processes
 * in the store, reduces them to the few fields that a card needs and sorts them; the hook adds
 * their count. The selector returns a new list at each run, so the hook relies on its own
 * comparison of the contents.
 */
import { shallowEqual } from 'react-redux';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { useAppSelector } from '@/state/access/hooks';
import { accessoriesProbesSelector } from '@/state/device/probeSelectors';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

interface ShownCook {
  currentProbeAddress: string;
  deviceId: string;
}

export interface OtherActiveSession {
  sessionId: string;
  probeAddress: string;
  deviceId: string;
  /**
   * May be empty; the card then looks for another title.
   */
  name: string;
}

function selectOtherSessions(state: RootState, { currentProbeAddress, deviceId }: ShownCook) {
  const probes = accessoriesProbesSelector(state);
  const sessions: OtherActiveSession[] = [];
  for (const [sessionId, process] of Object.entries(uniqueProcessesSelector(state))) {
    const { probe_address: probeAddress, type, name, recipeName } = process;
    // Skips processes without a probe, the cook on the screen and the cooks of other devices.
    if (!probeAddress || probeAddress === currentProbeAddress || process.deviceId !== deviceId) continue;
    if (type === COOKING_CATEGORY.GUIDED_COOKING) continue;
    // An empty name gives way to the recipe's. The `?? ''` keeps a missing recipe from becoming
    // the text "undefined".
    sessions.push({ sessionId, probeAddress, deviceId, name: name || String(recipeName ?? '') });
  }
  // A probe that is unknown or has no number counts as 0 and comes first.
  const numberOf = ({ probeAddress }: OtherActiveSession) => probes[probeAddress]?.number ?? 0;
  // Sorts the local list in place, which leaves the store untouched. Cooks with equal numbers keep
  // their order.
  return sessions.sort((a, b) => numberOf(a) - numberOf(b));
}

/**
 * Whether both lists contain the same cooks. Prevents rendering with each report: reports arrive several times a
 * second, but rarely change the list.
 */
const isSameList = (a: readonly OtherActiveSession[], b: readonly OtherActiveSession[]) =>
  a.length === b.length && a.every((session, index) => shallowEqual(session, b[index]));

/** The cooks of the hub's other probes, in the order of the probes' numbers. */
export function useOtherActiveSessions(shown: ShownCook) {
  const otherActiveSessions = useAppSelector((state) => selectOtherSessions(state, shown), isSameList);
  const otherActiveSessionsCount = otherActiveSessions.length;
  return {
    otherActiveSessions,
    otherActiveSessionsCount,
    hasOtherActiveSessions: otherActiveSessionsCount > 0,
  };
}
