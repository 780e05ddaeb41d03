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

/** What a hub's card must know of its probes. Their readings aren't part of it: each probe's own card has them. */
export interface HubSummary {
  isConnected: boolean;
  /** Row by row, from left to right. */
  places: ProbePlace[];
  /** Its probes that are in a cook, also in an oven's. */
  activeCookCount: number;
  /** It has a cook of its own. */
  isCooking: boolean;
  hasActiveProbe: boolean;
  /** A probe without a cook shows what it measures. */
  hasLiveReading: boolean;
  /** What stands below the probes. */
  footer: 'addProbes' | 'setUpCook' | undefined;
}

interface Card {
  deviceId: string;
  isBluetoothAvailable: boolean;
}

/** Most actions change nothing of it, and the card of each hub asks after each, also below another page. */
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
    hasToldProbes,
    deviceId,
    isBluetoothAvailable,
  ): HubSummary => {
    // The number of another hub's dock says nothing here.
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
        hasToldProbes,
        rowCount: rows.length,
        activeCookCount,
      }),
    };
  },
);

interface Rows {
  isConnected: boolean;
  /** Until then nobody knows whether it has any. */
  hasToldProbes: boolean;
  rowCount: number;
  activeCookCount: number;
}

function getFooter({ isConnected, hasToldProbes, rowCount, activeCookCount }: Rows): HubSummary['footer'] {
  if (rowCount === 0 && isConnected && hasToldProbes) return 'addProbes';
  // Each probe in a cook has a row of its own: none is left for another cook.
  return rowCount === activeCookCount ? undefined : 'setUpCook';
}

export function isSameSummary({ places, ...facts }: HubSummary, other: HubSummary): boolean {
  return (
    shallowEqual({ ...facts, places: other.places }, other) &&
    places.length === other.places.length &&
    places.every((place, index) => shallowEqual(place, other.places[index]))
  );
}
