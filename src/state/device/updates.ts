import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { hasFields } from '@/base/fieldChanges';
import { mergeCloneDevice } from '@/base/mergeCloneDevice';
import type { BulkUpdate, DeviceUpdate, ProbeUpdate } from './actions';
import type { CookState, DeviceMap, DeviceRecord, DeviceSliceState, ProbeMap } from './types';

type RecordedData = DeviceSliceState['recordedData'];

/**
 * What is known of a cooker's cook when a report comes. Cookers may tell only what was set for their cook, and what another one
 * had would pass for this one's. After a cook its settings are there for the next, but food waits only once; a cook of this
 * phone's that was called off before it began keeps them all, for a person who wants to change and send it again.
 */
function getLasting(
  stored: CookState | undefined,
  { session_id, operating_state }: CookState,
  recordedData: RecordedData,
) {
  const isReport = session_id !== undefined && operating_state !== undefined;
  const isSame = String(session_id || '') === String(stored?.session_id || '');
  if (!stored || !isReport || isSame) return stored;
  if (session_id) return undefined;
  const isSentHere = !!recordedData[String(stored.session_id)]?.startedBy;
  if (isSentHere && stored.operating_state === OPERATING_STATE.PENDING_COOKING) return stored;
  const { delay_time: _, ...settings } = stored;
  return settings;
}

/**
 * Lays a partial record over a stored one. Without `force` an update never creates an appliance. The map
 * itself comes back when nothing changes; otherwise only the path to the change is new.
 */
export function updateDeviceMap(
  devices: DeviceMap,
  { deviceId, device, force, overwrite }: DeviceUpdate,
  recordedData: RecordedData = {},
) {
  if (!device) return devices;
  const stored = devices[deviceId];
  const isKnown = stored && Object.keys(stored).length > 0;
  if (!isKnown && !force) return devices;
  const state = device.state ? getLasting(stored?.state, device.state, recordedData) : stored?.state;
  const prevDevice = state === stored?.state ? (stored ?? {}) : { ...stored, state };
  const merged: DeviceRecord = mergeCloneDevice({ device, prevDevice, overwrite });
  return merged === stored ? devices : { ...devices, [deviceId]: merged };
}

/** Lays a reading over the stored probe; whether it is new enough was decided before. */
export function updateProbeMap(probes: ProbeMap, { probeAddress, probe }: ProbeUpdate): ProbeMap {
  const stored = probes[probeAddress];
  return stored && hasFields(stored, probe) ? probes : { ...probes, [probeAddress]: { ...stored, ...probe } };
}

/**
 * Probes that have left a hub's dock rest in none, unless another hub has them. Their readings say so too, but count
 * only while the hub's list still names them, and may come after the list.
 */
export function releaseProbes(probes: ProbeMap, wereDocked: string[], devices: DeviceMap): ProbeMap {
  const isDocked = (address: string) =>
    Object.values(devices).some(({ docked_list }) => docked_list?.includes(address));
  return wereDocked
    .filter((probeAddress) => probes[probeAddress]?.dock_number && !isDocked(probeAddress))
    .reduce(
      (known, probeAddress) => updateProbeMap(known, { probeAddress, probe: { dock_number: 0 } }),
      probes,
    );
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

const MERGED_GROUPS: ReadonlySet<string> = new Set(['device_info', 'settings', 'state', 'status']);

interface BulkFields extends BulkUpdate {
  uniqueDevices: DeviceMap;
  now: number;
}

/** Sets the named fields; of the groups above, the entries that the update leaves out stay. */
export function uniqueDeviceUpdateFields({ uniqueDevices, deviceId, updates, values, now }: BulkFields) {
  const stored: DeviceRecord = uniqueDevices[deviceId] ?? {};
  const fields = updates.map((name, position) => {
    const value = values[position];
    return [name, MERGED_GROUPS.has(name) ? { ...(stored[name] as object), ...(value as object) } : value];
  });
  return { ...stored, lastUpdated: now, ...Object.fromEntries(fields) };
}
