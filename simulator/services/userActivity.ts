/*
 * Keeps per-user records in the cloud's store and serves them over REST: favorite calculations,
 * cooking history, participants in shared cooks and notices. Records are tied to a user by
 * `user_id`; list routes keep the caller's with `isOwn`, while changes to a single favorite,
 * history entry or notice pass through `own` first. Two lists are derived from the history at each
 * request instead of being stored: the recipes recently made and the presets to cook again. The
 * lists are reversed to put the newest first, so they rely on the store listing older records
 * before newer ones.
 */
import { randomUUID } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { presetTrees } from '../content/presets/trees.ts';
import { HttpError } from '../frame/http.ts';
import { route } from '../frame/rest.ts';
import type { ShapedData } from '../frame/shape.ts';
import type { Caller } from '../identity/tokens.ts';
import { serializeNodeWithChildIds } from './calculator.ts';

/**
 * Serves both as the body definition of the POST and PATCH routes and as the source of the
 * `Favorite` type, so a change here affects stored records as well as requests.
 */
const favoriteShape = { name: 'text', model_number: 'text', data: 'record' } as const;
const historyShape = { type: 'number', model_number: 'text', cooking_key: 'text?', data: 'record' } as const;

/**
 * `user_id` is compared with the caller's account id. `created_at` is an ISO time in UTC, taken
 * from the cloud's clock and not from the system's.
 */
interface Owned {
  user_id: string;
  created_at: string;
}

type Favorite = Owned & ShapedData<typeof favoriteShape> & { favorite_calculation_id: string };
export type HistoryEntry = Owned &
  ShapedData<typeof historyShape> & { cooking_history_id: string; updated_at: string };

/** A user who takes part in somebody else's cook. */
export interface Participant extends Owned {
  cooking_history_user_id: string;
  cooking_history_id: string;
  /** Id of the phone with which the user has joined. */
  client_id?: string;
  status: 'JOINED' | 'LEFT';
}

interface Notice extends Owned {
  notification_id: string;
  title: string;
  body: string;
  is_new: boolean;
  category?: string;
  image?: string;
  notification_data?: Record<string, unknown>;
}

/**
 * The text names the kind of record in the store. The database of the last run is used again by
 * default, so records saved under an old name would no longer be found after renaming it.
 */
export const favoritesOf = (cloud: Cloud) => cloud.store.records<Favorite>('favorite calculations');
export const historyOf = (cloud: Cloud) => cloud.store.records<HistoryEntry>('cooking history');
export const participantsOf = (cloud: Cloud) => cloud.store.records<Participant>('cooking history users');
export const noticesOf = (cloud: Cloud) => cloud.store.records<Notice>('notices');

/**
 * The notice goes to the user in `notice.user_id`, not to a caller. The generated fields come
 * after the spread, so they take precedence, and a notice starts as new.
 */
export function addNotice(
  cloud: Cloud,
  notice: Pick<Notice, 'user_id' | 'title' | 'body' | 'category' | 'notification_data'>,
): void {
  const notification_id = randomUUID();
  // Times from `toISOString` have a fixed layout for present-day dates, so comparing them as texts
  // also orders them by time. The paging of notifications needs this.
  const created_at = new Date(cloud.now()).toISOString();
  noticesOf(cloud).put(notification_id, { ...notice, notification_id, created_at, is_new: true });
}

/** Whether a cook has this session id. Cookers use numbers, and queries contain texts. */
export const hasSession = (data: HistoryEntry['data'], sessionId: string) =>
  String(data.session_id) === sessionId;

/**
 * A participant record has no session id, so the session is matched through the cook that it
 * refers to. Users who have left are skipped. The result contains `undefined` for participants who
 * joined without a `client_id`, and callers must handle that.
 */
export function findParticipantPhones(cloud: Cloud, sessionId: string): (string | undefined)[] {
  const hasJoined = ({ cooking_history_id: id, status }: Participant) => {
    // Deleting a cook leaves its participant records in place, so the lookup can find nothing.
    // Such participants count as not joined.
    const data = historyOf(cloud).get(id)?.data;
    return status === 'JOINED' && data !== undefined && hasSession(data, sessionId);
  };
  return participantsOf(cloud)
    .all()
    .filter(hasJoined)
    .map(({ client_id }) => client_id);
}

const isOwn =
  (caller: Caller) =>
  ({ user_id }: Owned) =>
    user_id === caller.account.id;

/**
 * A missing record and another user's record give the same 404, so the answer doesn't reveal
 * whether an id exists. The DELETE routes ignore the returned item and call this only for the
 * error, so the call must come before `remove`.
 */
function own<Item extends Owned>(item: Item | undefined, caller: Caller): Item {
  if (!item || !isOwn(caller)(item)) throw new HttpError(404, 'NotFound', 'There is no such record');
  return item;
}

const stamp = (cloud: Cloud, caller: Caller): Owned => ({
  user_id: caller.account.id,
  created_at: new Date(cloud.now()).toISOString(),
});

/** Returns a page of a list, the newest first. The cursor is the index of the next item. */
function pageOf<Item>(items: Item[], limit = 20, after = '') {
  // `items` must be in ascending order of age, oldest first, because the reversal happens here. A
  // missing or non-numeric cursor starts at 0. With 45 items and a limit of 20, the cursors are
  // "20", then "40", and then none, because 40 + 20 is not below 45.
  const start = Number(after) || 0;
  const next = start + limit < items.length ? `${start + limit}` : undefined;
  return { data: items.toReversed().slice(start, start + limit), paging: { cursors: { after: next } } };
}

export const userActivity = [
  route({
    method: 'GET',
    path: '/favorite-calculations',
    auth: 'bearer',
    handle: ({ caller }, cloud) => favoritesOf(cloud).all().filter(isOwn(caller)).toReversed(),
  }),
  route({
    method: 'POST',
    path: '/favorite-calculations',
    auth: 'bearer',
    body: favoriteShape,
    handle({ body, caller }, cloud) {
      const favorite_calculation_id = randomUUID();
      // The owner, the time and the id follow the body, so they win over fields of the same name
      // in it.
      const favorite = { ...body, ...stamp(cloud, caller), favorite_calculation_id };
      return favoritesOf(cloud).put(favorite_calculation_id, favorite);
    },
  }),
  route({
    method: 'PATCH',
    path: '/favorite-calculations/{calculation_id}',
    auth: 'bearer',
    body: favoriteShape,
    handle({ params, body, caller }, cloud) {
      const favorite = own(favoritesOf(cloud).get(params.calculation_id), caller);
      // The body replaces the name, model number and data, while the id, owner and creation time
      // come from the stored favorite.
      return favoritesOf(cloud).put(params.calculation_id, { ...favorite, ...body });
    },
  }),
  route({
    method: 'DELETE',
    path: '/favorite-calculations/{calculation_id}',
    auth: 'bearer',
    handle({ params, caller }, cloud) {
      own(favoritesOf(cloud).get(params.calculation_id), caller);
      favoritesOf(cloud).remove(params.calculation_id);
    },
  }),

  route({
    method: 'POST',
    path: '/cooking-history',
    auth: 'bearer',
    body: historyShape,
    handle({ body, caller }, cloud) {
      const cooking_history_id = randomUUID();
      const ownership = stamp(cloud, caller);
      // Both times come from the same stamp, so they are equal in a new entry.
      const entry = { ...body, ...ownership, updated_at: ownership.created_at, cooking_history_id };
      return historyOf(cloud).put(cooking_history_id, entry);
    },
  }),
  route({
    method: 'DELETE',
    path: '/cooking-history/{cooking_history_id}',
    auth: 'bearer',
    handle({ params, caller }, cloud) {
      own(historyOf(cloud).get(params.cooking_history_id), caller);
      historyOf(cloud).remove(params.cooking_history_id);
    },
  }),
  route({
    method: 'GET',
    path: '/sessions-cooking-history/',
    auth: 'bearer',
    query: { session_id: 'text?', cooking_history_id: 'text?' },
    // Each query field narrows the list only if it is sent. Without `cooking_history_id`, the
    // search for `undefined` in the two-element list succeeds for each entry.
    handle: ({ query: { session_id, cooking_history_id }, caller }, cloud) =>
      historyOf(cloud)
        .all()
        .filter(isOwn(caller))
        .filter(({ data }) => session_id === undefined || hasSession(data, session_id))
        .filter((entry) => [undefined, entry.cooking_history_id].includes(cooking_history_id))
        .map(({ cooking_history_id: id, created_at, updated_at }) => ({
          cooking_history_id: id,
          created_at,
          updated_at,
        })),
  }),
  route({
    method: 'GET',
    path: '/cook-again',
    auth: 'bearer',
    query: { model_number: 'text?' },
    handle({ query, caller }, cloud) {
      // Cooks that don't lead to a known preset yield an empty list, which `flatMap` drops.
      const cooked = historyOf(cloud)
        .all()
        .filter(isOwn(caller))
        .filter(({ model_number }) => !query.model_number || model_number === query.model_number)
        .flatMap(({ data }) => findPresetCook(cloud, data) ?? []);
      // A Map keeps the last value set for a key, so a preset that was cooked several times
      // appears once, with the choices of its latest cook.
      return [...new Map(cooked.map((entry) => [entry.result_node_id, entry])).values()].toReversed();
    },
  }),
  route({
    method: 'GET',
    path: '/recently-made/',
    auth: 'bearer',
    query: { limit: 'number?', after: 'text?', device_category_id: 'text?' },
    // `recentlyMade` returns the latest first, but `pageOf` reverses its input. Reversing here as
    // well makes the pages start with the latest recipe.
    handle: ({ query: { limit, after, device_category_id }, caller }, cloud) =>
      pageOf(recentlyMade(cloud, caller, device_category_id).toReversed(), limit, after),
  }),

  route({
    method: 'GET',
    path: '/notifications',
    auth: 'bearer',
    query: { limit: 'number?', after: 'text?' },
    handle({ query: { limit = 20, after }, caller }, cloud) {
      const notices = noticesOf(cloud).all().filter(isOwn(caller)).toReversed();
      // Use a time as the cursor, so that it stays valid if earlier notices are deleted.
      const rest = after ? notices.filter(({ created_at }) => created_at < after) : notices;
      // A cursor is returned only if more notices remain than fit. With 25 notices and a limit of
      // 20, the first page carries the time of its 20th notice, and the second page has 5 notices
      // and no cursor.
      const data = rest.slice(0, limit);
      return {
        data,
        paging: { cursors: { after: rest.length > limit ? data.at(-1)?.created_at : undefined } },
      };
    },
  }),
  route({
    method: 'PATCH',
    path: '/notifications',
    auth: 'bearer',
    handle({ caller }, cloud) {
      // Marks the caller's notices as seen, writing each back under its own id.
      for (const notice of noticesOf(cloud).all().filter(isOwn(caller))) {
        noticesOf(cloud).put(notice.notification_id, { ...notice, is_new: false });
      }
    },
  }),
  route({
    method: 'DELETE',
    path: '/notifications/{notification_id}',
    auth: 'bearer',
    handle({ params, caller }, cloud) {
      own(noticesOf(cloud).get(params.notification_id), caller);
      noticesOf(cloud).remove(params.notification_id);
    },
  }),
  route({
    method: 'PATCH',
    path: '/live-activities/{live_activity_id}',
    auth: 'bearer',
    body: { activity_state: 'text' },
    handle({ params, body, caller }, cloud) {
      const record = { ...body, user_id: caller.account.id };
      cloud.store.records('live activities').put(params.live_activity_id, record);
    },
  }),
];

/**
 * The data of a cook is a free-form record, hence the cast. A cook without `devices` matches no
 * category.
 */
const isFor = ({ devices }: Record<string, unknown>, categoryId: string) =>
  (devices as { category_id?: string }[] | undefined)?.some((device) => device.category_id === categoryId);

/** Recipes that the user has cooked, the latest first. Each is listed once. */
export function recentlyMade(cloud: Cloud, caller: Caller, categoryId?: string) {
  // Filled while filtering: `add` returns the set, which is truthy, so the first cook of a recipe
  // passes and later ones don't. This must follow the reversal and the category filter. For cooks
  // of R1, R2, R1, the third and the second remain; a cook on another kind of appliance doesn't
  // hide a matching older one.
  const seen = new Set<unknown>();
  return historyOf(cloud)
    .all()
    .filter(isOwn(caller))
    .toReversed()
    .filter(({ data }) => data.recipe_id && (!categoryId || isFor(data, categoryId)))
    .filter(({ data }) => !seen.has(data.recipe_id) && seen.add(data.recipe_id))
    .map(({ data }) => ({ data }));
}

/** The preset and the choices of a cook that was started from the presets. */
function findPresetCook(cloud: Cloud, { result_node_id, selected_node_ids }: Record<string, unknown>) {
  // Only the nodes of the `ASC` trees are searched, so a cook whose result node is elsewhere, or
  // who has none, gives `undefined`.
  const nodes = [...presetTrees.ASC.values()];
  const result_node = nodes.find(({ node_id }) => node_id === result_node_id);
  if (!result_node) return undefined;
  const chosen = (selected_node_ids ?? []) as string[];
  // Filtering the nodes puts the choices in the order of the trees, not in that of
  // `selected_node_ids`. Ids without a node are left out.
  const selected_nodes = nodes
    .filter(({ node_id }) => chosen.includes(node_id))
    .map((node) => serializeNodeWithChildIds(cloud, node));
  return {
    result_node_id: result_node.node_id,
    result_node: serializeNodeWithChildIds(cloud, result_node),
    selected_nodes,
  };
}
