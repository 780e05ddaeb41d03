type Entries = Record<string, unknown>;
/** What a field becomes, or nothing where its entries are merged one by one. */
type Rule = (previous: unknown, next: unknown) => unknown;

/** Updates come from outside; these names would reach into every record. */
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
 * Lays `next` over `previous`, record by record and, where no rule says otherwise, list by list in their positions. What is
 * undefined in `next` says nothing. Copies only what changes: `previous` itself comes back when nothing does.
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
