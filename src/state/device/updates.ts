import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { hasSameValues } from '@/base/fieldChanges';
import { mergeCloneDevice } from '@/base/mergeCloneDevice';
import type { DeviceFieldsUpdate, DeviceUpdate, ProbeUpdate } from './actions';
import type { CookerState, DeviceMap, DeviceRecord, DeviceSliceState, ProbeMap } from './types';

type RecordedData = DeviceSliceState['recordedData'];

/**
 * Returns the stored settings that still apply after a cooker's report. If the report is about:
 * - the same cook, or only some settings: all of them.
 * - another cook: none. The cooker may not report every setting of the new cook, and the old ones would look current.
 * - the end of a cook: all but the delay, for the next cook.
 * - the end of this phone's cook before it started: all, so that the user can change and resend it.
 */
function getLasting(
  stored: CookerState | undefined,
  { session_id, operating_state }: CookerState,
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
 * Merges a partial record into the stored one. Creates an appliance only with `force`. Returns the same map if nothing
 * changes.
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

/** Merges a reading into the stored probe. The caller has checked that the reading is new enough. */
export function updateProbeMap(probes: ProbeMap, { probeAddress, probe }: ProbeUpdate): ProbeMap {
  const stored = probes[probeAddress];
  return stored && hasSameValues(stored, probe)
    ? probes
    : { ...probes, [probeAddress]: { ...stored, ...probe } };
}

/**
 * Resets the dock number of probes that left a hub's dock, unless they are in another hub's dock. The probes' own
 * readings also contain the dock number, but are ignored if they arrive after the hub's new list.
 */
export function resetDockNumbers(probes: ProbeMap, previouslyDocked: string[], devices: DeviceMap): ProbeMap {
  const isDocked = (address: string) =>
    Object.values(devices).some(({ docked_list }) => docked_list?.includes(address));
  return previouslyDocked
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

interface BulkFields extends DeviceFieldsUpdate {
  uniqueDevices: DeviceMap;
  now: number;
}

/** Sets the named fields of an appliance's record. Fields in `MERGED_GROUPS` are merged instead of replaced. */
export function uniqueDeviceUpdateFields({ uniqueDevices, deviceId, updates, values, now }: BulkFields) {
  const stored: DeviceRecord = uniqueDevices[deviceId] ?? {};
  const fields = updates.map((name, position) => {
    const value = values[position];
    return [name, MERGED_GROUPS.has(name) ? { ...(stored[name] as object), ...(value as object) } : value];
  });
  return { ...stored, lastUpdated: now, ...Object.fromEntries(fields) };
}
