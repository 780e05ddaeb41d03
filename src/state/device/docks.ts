import type { DeviceRootState } from './baseSelectors';
import { probeSelector } from './probeSelectors';
import { deviceSelector, distinctNameSelector, uniqueDevicesSelector } from './selectors';
import type { DeviceRecord, ProbeRecord } from './types';

/**
 * Whether a probe is in this hub's dock. This needs both the hub's list and the probe's dock number: the list may be
 * outdated if the hub was offline, and the number may belong to another hub's dock.
 */
export const isDocked = (
  { docked_list }: DeviceRecord,
  address: string,
  { dock_number }: ProbeRecord,
): boolean => !!docked_list?.includes(address) && dock_number !== 0;

/** Whether a hub receives a probe's readings or has the probe in its dock. Docked probes don't send readings. */
export const isProbeAtHub = (hub: DeviceRecord, address: string, probe: ProbeRecord): boolean =>
  !!probe.is_active || isDocked(hub, address, probe);

interface InHub {
  deviceId: string | undefined;
  probeAddress: string | undefined;
}

const createProbeSelector = (check: typeof isDocked) => (state: DeviceRootState, props: InHub) =>
  check(deviceSelector(state, props) ?? {}, props.probeAddress ?? '', probeSelector(state, props) ?? {});

export const isDockedSelector = createProbeSelector(isDocked);
export const isProbeAtHubSelector = createProbeSelector(isProbeAtHub);

/**
 * Returns the name of a probe's hub if the user has several hubs: each of them has a "Probe 1". Undefined if there is
 * only one hub. Pass `deviceId` if the hub is known.
 */
export function probeHubNameSelector(
  state: DeviceRootState,
  props: Pick<InHub, 'probeAddress'> & Partial<InHub>,
): string | undefined {
  if (props.deviceId) return distinctNameSelector(state, { deviceId: props.deviceId });
  const { address = '', heardBy } = probeSelector(state, props) ?? {};
  const hubs = Object.entries(uniqueDevicesSelector(state)).flatMap(([deviceId, { registered_list }]) =>
    registered_list?.includes(address) ? deviceId : [],
  );
  // Several hubs may have registered the probe. Prefer the one that last received it.
  const deviceId = hubs.find((id) => id === heardBy) ?? hubs[0];
  return distinctNameSelector(state, { deviceId });
}
