import type { DeviceRootState } from './baseSelectors';
import { probeSelector } from './probeSelectors';
import { deviceSelector } from './selectors';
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
