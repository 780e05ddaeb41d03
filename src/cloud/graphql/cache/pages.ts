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
  /** The page's field that holds the list. */
  connectionDataKey: string;
  /** The field that identifies an item. */
  connectionDataId: string;
  /** A first page that is read again refreshes what was stored, and the further pages stay. */
  keepsPages?: boolean;
}

const listOf = (page: Page | undefined, key: string) => (page?.[key] ?? []) as Item[];

/** An answer without a list says nothing, and takes nothing away. */
const hasList = (page: Page | null, key: string) => Array.isArray(page?.[key]);

/**
 * Joins a page to the stored list: known items are refreshed where they stand, new ones follow at the end. A first page takes
 * the place of the stored list, so that what was deleted disappears and the order is today's. A page of the former list that comes
 * later is dropped: it would leave a gap.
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

/** A page follows the one whose cursor it was asked with. One that comes after a reload would leave a gap. */
const mergeActivities: FieldMergeFunction<Page, Page> = (stored, incoming, { args }) => {
  if (stored && !hasList(incoming, ACTIVITIES)) return stored;
  if (!stored || !args?.after) return incoming;
  if (args.after !== stored.after) return stored;
  return { ...incoming, [ACTIVITIES]: [...listOf(stored, ACTIVITIES), ...listOf(incoming, ACTIVITIES)] };
};

/** A deleted comment or reaction takes its activity with it. */
const readActivities: FieldReadFunction<Page> = (stored, { readField, canRead }) =>
  stored && {
    ...stored,
    [ACTIVITIES]: listOf(stored, ACTIVITIES).filter((item) => {
      const activity = readField<Item>('activity', item);
      return !activity || canRead(activity);
    }),
  };

export const socialActivitiesPolicy: FieldPolicy<Page> = {
  keyArgs: ['user_id', 'activity_type'],
  merge: mergeActivities,
  read: readActivities,
};
