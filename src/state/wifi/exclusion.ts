/** Error codes of the cloud client for a lost connection. After a socket error, the client reconnects automatically. */
export const SOCKET_ERROR_CODE = 7;
export const SOCKET_CLOSED_ERROR_CODE = 8;

/** Number of closed sockets after which the search for the appliances that cause them starts. */
export const AUTH_ERROR_THRESHOLD = 6;

/**
 * Time in ms after which a connection counts as stable. If it lasts this long while some appliances are left out, these
 * appliances have caused the errors.
 */
export const SUBSCRIPTION_SUCCESS_WINDOW = 30_000;

/**
 * State of the search for appliances whose cloud subscription keeps breaking the connection. The search leaves out one
 * appliance after the other, then pairs and larger groups, until the connection lasts.
 */
export interface ExclusionState {
  isActive: boolean;
  /** Number of closed sockets while no search was running. */
  errorCount: number;
  /** When a closed socket was last counted, in ms. */
  lastErrorTimestamp: number;
  /**
   * Appliances that are left out: the app neither subscribes to them nor checks whether they are online. This also
   * applies after the search.
   */
  excludedDeviceIds: string[];
  /** Ids of all appliances at the start of the search. */
  allDeviceIds: string[];
  /** Index of the group that is currently left out, among all groups of `exclusionSize` appliances. */
  currentIndex: number;
  exclusionSize: number;
}

export const initialExclusionState: ExclusionState = {
  isActive: false,
  errorCount: 0,
  lastErrorTimestamp: 0,
  excludedDeviceIds: [],
  allDeviceIds: [],
  currentIndex: 0,
  exclusionSize: 1,
};

function countGroups(total: number, size: number): number {
  let count = 1;
  for (let taken = 0; taken < size; taken++) count = (count * (total - taken)) / (taken + 1);
  return count;
}

/**
 * Returns the group at position `index` among all groups of this size. For example, the pairs are in the order AB, AC,
 * BC.
 */
function groupAt(ids: string[], size: number, index: number): string[] {
  if (size === 0) return [];
  const others = ids.slice(1);
  const withFirst = countGroups(others.length, size - 1);
  if (index >= withFirst) return groupAt(others, size, index - withFirst);
  return [...ids.slice(0, 1), ...groupAt(others, size - 1, index)];
}

/**
 * Continues a running search after the connection broke again, and leaves out the next group. If all groups were tried,
 * no appliance was the cause: the search ends, and no appliance is left out any more.
 */
export function nextExclusionState(search: ExclusionState): ExclusionState {
  const { allDeviceIds } = search;
  let { currentIndex, exclusionSize } = search;
  currentIndex += 1;
  if (currentIndex >= countGroups(allDeviceIds.length, exclusionSize)) {
    currentIndex = 0;
    exclusionSize += 1;
  }
  if (exclusionSize > allDeviceIds.length) return { ...search, isActive: false, excludedDeviceIds: [] };
  const excludedDeviceIds = groupAt(allDeviceIds, exclusionSize, currentIndex);
  return { ...search, currentIndex, exclusionSize, excludedDeviceIds };
}
