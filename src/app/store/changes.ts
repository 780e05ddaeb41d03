export type StoredFields = Record<string, unknown>;

/**
 * What has become of a value. Texts, numbers, flags and null stand for themselves; a list holds the new value, and an empty
 * one says that there is none any more. An object says what has changed inside, by name.
 */
type Change = string | number | boolean | null | readonly [] | readonly [unknown] | Changes;
export interface Changes {
  [name: string]: Change;
}

const isObject = (value: unknown): value is StoredFields =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

/** A member without a value isn't stored. */
const namesOf = (object: StoredFields) => Object.keys(object).filter((name) => object[name] !== undefined);

const areEqual = (one: readonly unknown[], other: readonly unknown[]) =>
  one.length === other.length && one.every((entry, index) => compare(entry, other[index]) === undefined);

/** Whether the changes leave the members in another order than that in which people see them now. */
function isRearranged(before: StoredFields, now: StoredFields, changes: Changes): boolean {
  const names = [...namesOf(before), ...Object.keys(changes)];
  const after = Object.keys(Object.fromEntries(names.map((name) => [name, true])));
  return !areEqual(
    after.filter((name) => now[name] !== undefined),
    namesOf(now),
  );
}

/** Nothing when both are equal. */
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

/** What makes `now` of `before`, whose own members may stand in any order. Looks only where the two don't share an object. */
export function findChanges(before: StoredFields, now: StoredFields): Changes {
  const changes: Changes = {};
  for (const name of new Set([...Object.keys(before), ...Object.keys(now)])) {
    const change = compare(before[name], now[name]);
    if (change !== undefined) changes[name] = change;
  }
  return changes;
}

/** Whether something that had members of its own is gone, as an appliance, a cook or a person. */
export const isLoss = (before: StoredFields, changes: Changes): boolean =>
  Object.entries(changes).some(([name, change]) => {
    const inside = before[name];
    return isObject(inside) && !(isObject(change) && !isLoss(inside, change as Changes));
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
