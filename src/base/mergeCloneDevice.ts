type Entries = Record<string, unknown>;
type Rule = (previous: unknown, next: unknown) => unknown;

/** Updates come from outside; these names would reach into every record. */
const UNSAFE_KEYS = new Set(['__proto__', 'constructor', 'prototype']);

function isGroup(value: unknown): value is Entries {
  return typeof value === 'object' && value !== null;
}

function isEmpty(value: unknown): boolean {
  return value === undefined || value === '' || (isGroup(value) && Object.keys(value).length === 0);
}

function sameItems(previous: unknown[], next: unknown[]): boolean {
  return previous.length === next.length && previous.every((item, index) => Object.is(item, next[index]));
}

/** What an appliance's field becomes, or nothing where the entries are merged one by one. */
export function mergeCustomizer(previous: unknown, next: unknown): unknown {
  if (Array.isArray(previous)) {
    if (!Array.isArray(next)) return undefined;
    // Reports repeat their lists; the stored one stays, so that its readers don't draw again.
    return sameItems(previous, next) ? previous : next;
  }
  // Whoever reads a list would fail at an empty record.
  if (previous === null && Array.isArray(next)) return undefined;
  const clears = typeof previous === 'object' && isEmpty(next);
  if (!clears) return undefined;
  return previous !== null && isEmpty(previous) ? previous : {};
}

function mergeField(previous: unknown, next: unknown, rule?: Rule): unknown {
  const decided = rule?.(previous, next);
  if (decided !== undefined) return decided;
  if (next === undefined) return previous;
  if (!isGroup(next)) return next;
  if (Array.isArray(next)) return Array.isArray(previous) ? mergeEntries(previous, next, rule) : next;
  if (Array.isArray(previous)) return isEmpty(next) ? previous : next;
  return mergeEntries(isGroup(previous) ? previous : {}, next, rule);
}

/** Copies only what changes: `previous` itself comes back when nothing does. */
function mergeEntries<Group extends object>(previous: Group, next: object, rule?: Rule): Group {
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

interface DeviceMerge<Device> {
  /** The fields to change; the others stay. */
  device: object;
  prevDevice: Device;
  /** Merges lists position by position, and lets nothing empty clear a group. */
  overwrite?: boolean;
}

/** An appliance's record with a partial update laid over it. */
export function mergeCloneDevice<Device extends object>({
  device,
  prevDevice,
  overwrite,
}: DeviceMerge<Device>): Device {
  return mergeEntries(prevDevice, device, overwrite ? undefined : mergeCustomizer);
}
