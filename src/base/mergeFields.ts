type Entries = Record<string, unknown>;
/** Returns the new value of a field. Undefined if its entries should be merged one by one. */
type Rule = (previous: unknown, next: unknown) => unknown;

/** Skip these names: updates are external data, and could otherwise change the prototypes of all objects. */
const UNSAFE_KEYS = new Set(['__proto__', 'constructor', 'prototype']);

function isGroup(value: unknown): value is Entries {
  return typeof value === 'object' && value !== null;
}

export function isEmpty(value: unknown): boolean {
  return value === undefined || value === '' || (isGroup(value) && Object.keys(value).length === 0);
}

function mergeField(previous: unknown, next: unknown, rule?: Rule): unknown {
  const decided = rule?.(previous, next);
  if (decided !== undefined) return decided;
  if (next === undefined) return previous;
  if (!isGroup(next)) return next;
  if (Array.isArray(next)) return Array.isArray(previous) ? mergeFields(previous, next, rule) : next;
  if (Array.isArray(previous)) return isEmpty(next) ? previous : next;
  return mergeFields(isGroup(previous) ? previous : {}, next, rule);
}

/**
 * Returns `previous` with the fields of `next` merged into it. Records merge by key, and lists by position unless a
 * rule decides otherwise. Undefined values in `next` are ignored. Only changed parts are copied, so without any change
 * the result is `previous` itself.
 */
export function mergeFields<Group extends object>(previous: Group, next: object, rule?: Rule): Group {
  const before = previous as Entries;
  let merged = before;
  for (const [key, value] of Object.entries(next)) {
    if (UNSAFE_KEYS.has(key)) continue;
    const field = mergeField(before[key], value, rule);
    if (field === before[key]) continue;
    if (merged === before) merged = (Array.isArray(previous) ? [...previous] : { ...previous }) as Entries;
    merged[key] = field;
  }
  return merged as Group;
}
