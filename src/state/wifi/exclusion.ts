/** What the cloud client says of a lost link. It mends a socket's error by itself. */
export const SOCKET_ERROR_CODE = 7;
export const SOCKET_CLOSED_ERROR_CODE = 8;

/** So many closed sockets start the search below. */
export const AUTH_ERROR_THRESHOLD = 6;

/** A link that holds so long (ms) without some appliances proves that they were to blame. */
export const SUBSCRIPTION_SUCCESS_WINDOW = 30_000;

/**
 * The search for appliances whose cloud subscription keeps breaking the link: it leaves out one after the
 * other, then pairs and larger groups, until the link holds.
 */
export interface ExclusionState {
  isActive: boolean;
  /** Closed-socket drops counted while no search runs. */
  errorCount: number;
  /** When the last counted drop happened, in ms. */
  lastErrorTimestamp: number;
  /** Left out of the subscriptions and the presence check, also after the search. */
  excludedDeviceIds: string[];
  /** The appliances at the start of the search. */
  allDeviceIds: string[];
  /** Which of the groups of `exclusionSize` appliances is left out now. */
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

/** The group at `index` of all groups of that size, which stand in the order of `ids`: AB, AC, BC. */
function groupAt(ids: string[], size: number, index: number): string[] {
  if (size === 0) return [];
  const others = ids.slice(1);
  const withFirst = countGroups(others.length, size - 1);
  if (index >= withFirst) return groupAt(others, size, index - withFirst);
  return [...ids.slice(0, 1), ...groupAt(others, size - 1, index)];
}

/**
 * A running search after the link broke once more: with the next group left out, or ended when all were
 * tried. None was to blame then, so none stays left out.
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
