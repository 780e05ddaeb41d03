import type {
  FieldMergeFunction,
  FieldPolicy,
  FieldReadFunction,
  Reference,
  StoreObject,
} from '@apollo/client';

type Item = StoreObject | Reference;
type Page = Record<string, unknown>;

interface Connection {
  /** Field of the response that has the list. */
  connectionDataKey: string;
  /** Field with an item's id. */
  connectionDataId: string;
  /** Whether to keep the further pages when the first page is reloaded. Known items are then updated. */
  keepsPages?: boolean;
}

/**
 * Returns the names of a list's filters, which are all arguments that don't choose a page. The cache stores a list for
 * each combination of filters.
 */
export const getFilterNames = (args: object | null) =>
  Object.keys(args ?? {}).filter((name) => name !== 'after' && name !== 'limit');

const listOf = (page: Page | undefined, key: string) => (page?.[key] ?? []) as Item[];

/** Whether a response has a list. If not, it must not remove stored items. */
const hasList = (page: Page | null, key: string) => Array.isArray(page?.[key]);

/**
 * Returns a function that merges a page into the stored list. Known items are updated in place, new ones are added at
 * the end.
 * A first page replaces the stored list, so that deleted items disappear and the order is current. A late page of the
 * previous list is dropped, because it would leave a gap.
 */
export function getPaginationMergeFunction({
  connectionDataKey,
  connectionDataId,
  keepsPages = false,
}: Connection): FieldMergeFunction<Page, Page> {
  return (stored, incoming, { args, readField, mergeObjects }) => {
    if (stored && !hasList(incoming, connectionDataKey)) return stored;
    if (!stored || !(args?.after || keepsPages)) return incoming;
    if (!keepsPages && args?.after !== stored.after) return stored;
    const idOf = (item: Item) => readField<string | number>(connectionDataId, item) ?? undefined;
    const merged = [...listOf(stored, connectionDataKey)];
    const places = new Map(merged.map((item, place) => [idOf(item), place]));
    places.delete(undefined);
    for (const item of listOf(incoming, connectionDataKey)) {
      const id = idOf(item);
      if (id === undefined) continue;
      const place = places.get(id);
      const known = place === undefined ? undefined : merged[place];
      if (place !== undefined && known) {
        merged[place] = mergeObjects(known, item);
      } else {
        places.set(id, merged.length);
        merged.push(item);
      }
    }
    return { ...incoming, [connectionDataKey]: merged };
  };
}

const ACTIVITIES = 'social_activities';

/**
 * Adds a page of activities if it follows the stored ones. After a reload, a late page of the old list is dropped,
 * because it would leave a gap.
 */
const mergeActivities: FieldMergeFunction<Page, Page> = (stored, incoming, { args }) => {
  if (stored && !hasList(incoming, ACTIVITIES)) return stored;
  if (!stored || !args?.after) return incoming;
  if (args.after !== stored.after) return stored;
  return { ...incoming, [ACTIVITIES]: [...listOf(stored, ACTIVITIES), ...listOf(incoming, ACTIVITIES)] };
};

/** Leaves out the activities of deleted comments and reactions. */
const readActivities: FieldReadFunction<Page> = (stored, { readField, canRead }) =>
  stored && {
    ...stored,
    [ACTIVITIES]: listOf(stored, ACTIVITIES).filter((item) => {
      const activity = readField<Item>('activity', item);
      return !activity || canRead(activity);
    }),
  };

export const socialActivitiesPolicy: FieldPolicy<Page> = {
  keyArgs: getFilterNames,
  merge: mergeActivities,
  read: readActivities,
};
