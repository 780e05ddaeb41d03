import { isEmpty, mergeFields } from './mergeFields';

function sameItems(previous: unknown[], next: unknown[]): boolean {
  return previous.length === next.length && previous.every((item, index) => Object.is(item, next[index]));
}

/** Returns the new value of an appliance's field. Undefined if its entries should be merged one by one. */
export function mergeCustomizer(previous: unknown, next: unknown): unknown {
  if (Array.isArray(previous)) {
    if (!Array.isArray(next)) return undefined;
    // Reports repeat their lists. Keep the stored list if it is equal, so that views don't render again.
    return sameItems(previous, next) ? previous : next;
  }
  // Use the new list, even if it is empty. The lines below would replace an empty list by an empty record, which code
  // that reads the list couldn't handle.
  if (previous === null && Array.isArray(next)) return undefined;
  const clears = typeof previous === 'object' && isEmpty(next);
  if (!clears) return undefined;
  return previous !== null && isEmpty(previous) ? previous : {};
}

interface DeviceMerge<Device> {
  /** Fields to change. Other fields stay. */
  device: object;
  prevDevice: Device;
  /** Whether to merge lists position by position. Empty values then don't clear a record. */
  overwrite?: boolean;
}

/** Returns an appliance's record with a partial update applied. */
export function mergeCloneDevice<Device extends object>({
  device,
  prevDevice,
  overwrite,
}: DeviceMerge<Device>): Device {
  return mergeFields(prevDevice, device, overwrite ? undefined : mergeCustomizer);
}
