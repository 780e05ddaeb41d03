import type { DeviceRootState } from './baseSelectors';
import { probeSelector } from './probeSelectors';
import { deviceSelector, distinctNameSelector, uniqueDevicesSelector } from './selectors';
import type { DeviceRecord, ProbeRecord } from './types';

/**
 * Whether a probe sits in a hub's dock: the hub lists it there, and it hasn't been heard elsewhere since, as while the hub was
 * out of reach. The probe's own number alone may be that of another hub's dock.
 */
export const isDocked = (
  { docked_list }: DeviceRecord,
  address: string,
  { dock_number }: ProbeRecord,
): boolean => !!docked_list?.includes(address) && dock_number !== 0;

/** Whether a hub hears a probe, or holds it: one that charges has nothing to say. */
export const isProbeHere = (hub: DeviceRecord, address: string, probe: ProbeRecord): boolean =>
  !!probe.is_active || isDocked(hub, address, probe);

interface InHub {
  deviceId: string | undefined;
  probeAddress: string | undefined;
}

const ask = (judge: typeof isDocked) => (state: DeviceRootState, props: InHub) =>
  judge(deviceSelector(state, props) ?? {}, props.probeAddress ?? '', probeSelector(state, props) ?? {});

export const isDockedSelector = ask(isDocked);
export const isProbeHereSelector = ask(isProbeHere);

/** The name of a probe's hub, where the user has several hubs: each has a "Probe 1". A cook knows its hub. */
export function probeHubNameSelector(
  state: DeviceRootState,
  props: Pick<InHub, 'probeAddress'> & Partial<InHub>,
): string | undefined {
  if (props.deviceId) return distinctNameSelector(state, { deviceId: props.deviceId });
  const { address = '', heardBy } = probeSelector(state, props) ?? {};
  const hubs = Object.entries(uniqueDevicesSelector(state)).flatMap(([deviceId, { registered_list }]) =>
    registered_list?.includes(address) ? deviceId : [],
  );
  // Several may have registered it.
  const deviceId = hubs.find((id) => id === heardBy) ?? hubs[0];
  return distinctNameSelector(state, { deviceId });
}
