import { shallowEqual } from 'react-redux';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { createSelector } from '@/state/access/createSelector';
import { isDocked } from '@/state/device/docks';
import { isHubReachableSelector } from '@/state/device/reachability';
import { getRegisteredProbes } from '@/state/device/registeredProbes';
import { deviceSelector } from '@/state/device/selectors';
import { sessionDetailsSelector, uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import {
  findProbeSession,
  organizeProbesIntoRows,
  type ProbeRowItem,
  sortProbesForDisplay,
} from './probeRows';

export interface ProbePlace {
  address: string;
  variant: ProbeRowItem['variant'];
}

/** Data for a hub's card. It contains no readings: each probe's card selects those itself. */
export interface HubSummary {
  isConnected: boolean;
  /** The probes' cards, row by row, from left to right. */
  places: ProbePlace[];
  /** Number of the hub's probes that are in a cook, including an oven's cook. */
  activeCookCount: number;
  /** Whether the hub itself runs a cook. Cooks that belong to a recipe don't count. */
  isCooking: boolean;
  hasActiveProbe: boolean;
  /** Whether a probe without a cook shows its temperature. */
  hasLiveReading: boolean;
  /** The button to show below the probes. */
  footer: 'addProbes' | 'setUpCook' | undefined;
}

interface Card {
  deviceId: string;
  isBluetoothAvailable: boolean;
}

/**
 * Returns the data for a hub's card. Memoized, because each card calls this after every action, even while another page
 * covers it, and few actions change the result.
 */
export const getHubSummary = createSelector(
  [
    (state: RootState, { deviceId }: Card) => getRegisteredProbes(state, { deviceId }),
    uniqueProcessesSelector,
    sessionDetailsSelector,
    (state: RootState, { deviceId }: Card) => isHubReachableSelector(state, { deviceId }),
    (state: RootState, { deviceId }: Card) => deviceSelector(state, { deviceId })?.docked_list,
    (state: RootState, { deviceId }: Card) => !!deviceSelector(state, { deviceId })?.registered_list,
    (_state: RootState, card: Card) => card.deviceId,
    (_state: RootState, card: Card) => card.isBluetoothAvailable,
  ],
  (
    registered,
    processes,
    sessionDetails,
    isConnected,
    docked_list,
    hasReportedProbes,
    deviceId,
    isBluetoothAvailable,
  ): HubSummary => {
    // Ignore the dock number of a probe that is in the dock of another hub.
    const probes = registered.map((probe) =>
      isDocked({ docked_list }, probe.address ?? '', probe) ? probe : { ...probe, dock_number: 0 },
    );
    const uniqueProcesses = Object.values(processes);
    const sorted = sortProbesForDisplay({
      probes,
      uniqueProcesses,
      sessionDetails,
      isApplianceConnected: isConnected,
    });
    const rows = organizeProbesIntoRows(sorted, uniqueProcesses, isBluetoothAvailable, sessionDetails);
    const activeCookCount = probes.filter((probe) => findProbeSession(probe, uniqueProcesses)).length;
    return {
      isConnected,
      places: rows.flat().map(({ probe, variant }) => ({ address: probe.address ?? '', variant })),
      activeCookCount,
      isCooking: uniqueProcesses.some(
        (process) =>
          process.deviceId === deviceId &&
          process.type !== COOKING_CATEGORY.GUIDED_COOKING &&
          probes.some(({ address }) => address && address === process.probe_address),
      ),
      hasActiveProbe: probes.some(({ is_active }) => is_active),
      hasLiveReading:
        isBluetoothAvailable &&
        probes.some(
          (probe) => probe.is_active && !probe.dock_number && !findProbeSession(probe, uniqueProcesses),
        ),
      footer: getFooter({
        isConnected,
        hasReportedProbes,
        rowCount: rows.length,
        activeCookCount,
      }),
    };
  },
);

interface Rows {
  isConnected: boolean;
  /** Whether the hub has reported its list of probes. Until then it isn't known whether the hub has any. */
  hasReportedProbes: boolean;
  rowCount: number;
  activeCookCount: number;
}

function getFooter({
  isConnected,
  hasReportedProbes,
  rowCount,
  activeCookCount,
}: Rows): HubSummary['footer'] {
  if (rowCount === 0 && isConnected && hasReportedProbes) return 'addProbes';
  // Offer no other cook if all rows belong to probes in a cook: then no probe is free.
  return rowCount === activeCookCount ? undefined : 'setUpCook';
}

export function isSameSummary({ places, ...facts }: HubSummary, other: HubSummary): boolean {
  return (
    shallowEqual({ ...facts, places: other.places }, other) &&
    places.length === other.places.length &&
    places.every((place, index) => shallowEqual(place, other.places[index]))
  );
}
