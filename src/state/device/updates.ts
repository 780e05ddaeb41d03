import { mergeCloneDevice } from '@/base/mergeCloneDevice';
import type { BulkUpdate, DeviceUpdate, ProbeUpdate } from './actions';
import type { DeviceMap, DeviceRecord, ProbeMap } from './types';

/**
 * Lays a partial record over a stored one. Without `force` an update never creates an appliance. The map
 * itself comes back when nothing changes; otherwise only the path to the change is new.
 */
export function updateDeviceMap(devices: DeviceMap, { deviceId, device, force, overwrite }: DeviceUpdate) {
  if (!device) return devices;
  const stored = devices[deviceId];
  const isKnown = stored && Object.keys(stored).length > 0;
  if (!isKnown && !force) return devices;
  const merged: DeviceRecord = mergeCloneDevice({ device, prevDevice: stored ?? {}, overwrite });
  return merged === stored ? devices : { ...devices, [deviceId]: merged };
}

/** Lays a reading over the stored probe; whether it is new enough was decided before. */
export function updateProbeMap(probes: ProbeMap, { probeAddress, probe }: ProbeUpdate): ProbeMap {
  const stored = probes[probeAddress];
  const isSame = stored && Object.entries(probe).every(([field, value]) => Object.is(stored[field], value));
  return isSame ? probes : { ...probes, [probeAddress]: { ...stored, ...probe } };
}

export function checkDeviceId({
  deviceId,
  uniqueDevices,
}: {
  deviceId: string;
  uniqueDevices: DeviceMap | undefined;
}): boolean {
  return !!uniqueDevices && Object.hasOwn(uniqueDevices, deviceId);
}

const MERGED_GROUPS = new Set(['device_info', 'settings', 'state', 'status']);

interface BulkFields extends BulkUpdate {
  uniqueDevices: DeviceMap;
  now: number;
}

/** Sets the named fields; of the groups above, the entries that the update leaves out stay. */
export function uniqueDeviceUpdateFields({ uniqueDevices, deviceId, updates, values, now }: BulkFields) {
  const updated: DeviceRecord = { ...uniqueDevices[deviceId], lastUpdated: now };
  for (const [position, name] of updates.entries()) {
    const value = values[position];
    updated[name] = MERGED_GROUPS.has(name) ? { ...(updated[name] as object), ...(value as object) } : value;
  }
  return updated;
}
