import { isEmpty, mergeFields } from './mergeFields';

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
  // A reader of the list would fail at an empty record.
  if (previous === null && Array.isArray(next)) return undefined;
  const clears = typeof previous === 'object' && isEmpty(next);
  if (!clears) return undefined;
  return previous !== null && isEmpty(previous) ? previous : {};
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
  return mergeFields(prevDevice, device, overwrite ? undefined : mergeCustomizer);
}
