export type StoredFields = Record<string, unknown>;

/**
 * A change of a value:
 * - A text, number, boolean or null is the new value itself.
 * - A list contains the new value. An empty list means that the value was removed.
 * - An object contains the changes of its members, by name.
 */
type Change = string | number | boolean | null | readonly [] | readonly [unknown] | Changes;
export interface Changes {
  [name: string]: Change;
}

const isObject = (value: unknown): value is StoredFields =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

/** Returns the names of all members that are stored. Undefined members aren't. */
const namesOf = (object: StoredFields) => Object.keys(object).filter((name) => object[name] !== undefined);

const areEqual = (one: readonly unknown[], other: readonly unknown[]) =>
  one.length === other.length && one.every((entry, index) => compare(entry, other[index]) === undefined);

/** Whether applying the changes would leave the members in another order than in `now`. Users see this order. */
function isRearranged(before: StoredFields, now: StoredFields, changes: Changes): boolean {
  const names = [...namesOf(before), ...Object.keys(changes)];
  const after = Object.keys(Object.fromEntries(names.map((name) => [name, true])));
  return !areEqual(
    after.filter((name) => now[name] !== undefined),
    namesOf(now),
  );
}

/** Returns the change from one value to another. Undefined if they are equal. */
function compare(before: unknown, now: unknown): Change | undefined {
  if (before === now) return undefined;
  if (now === undefined) return [];
  if (isObject(before) && isObject(now)) {
    const changes = findChanges(before, now);
    const isEmptied = namesOf(now).length === 0 && namesOf(before).length > 0;
    if (isEmptied || isRearranged(before, now, changes)) return [now];
    return Object.keys(changes).length > 0 ? changes : undefined;
  }
  if (Array.isArray(before) && Array.isArray(now) && areEqual(before, now)) return undefined;
  return typeof now === 'object' && now !== null ? [now] : (now as Change);
}

/**
 * Returns the changes that turn `before` into `now`. Ignores the order of the top-level members, and skips objects that
 * both share.
 */
export function findChanges(before: StoredFields, now: StoredFields): Changes {
  const changes: Changes = {};
  for (const name of new Set([...Object.keys(before), ...Object.keys(now)])) {
    const change = compare(before[name], now[name]);
    if (change !== undefined) changes[name] = change;
  }
  return changes;
}

/** Whether the changes remove an object with members, such as an appliance, a cook or a user. */
export const hasRemovals = (before: StoredFields, changes: Changes): boolean =>
  Object.entries(changes).some(([name, change]) => {
    const inside = before[name];
    return isObject(inside) && !(isObject(change) && !hasRemovals(inside, change as Changes));
  });

export function applyChanges(before: StoredFields, changes: Changes): StoredFields {
  const now = { ...before };
  for (const [name, change] of Object.entries(changes)) {
    if (Array.isArray(change)) {
      if (change.length > 0) now[name] = change[0];
      else delete now[name];
    } else {
      now[name] = isObject(change) ? applyChanges(before[name] as StoredFields, change as Changes) : change;
    }
  }
  return now;
}
