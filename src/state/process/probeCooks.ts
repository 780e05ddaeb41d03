import type { DeviceMap } from '@/state/device/types';
import type { CookProcess } from './types';

type Processes = Record<string, CookProcess>;

/** The probe of a thermometer cook, or the one that an oven cook goes by. */
function getProbeAddress({ probe_address, cookingSessions }: CookProcess): string | undefined {
  if (probe_address) return probe_address;
  const probe = cookingSessions?.[0]?.settings?.probe as { probe_address?: string } | undefined;
  return probe?.probe_address;
}

/** The cook that uses a probe. */
export function getProbeSession(processes: Processes, address: string): CookProcess | undefined {
  return Object.values(processes).find((process) => getProbeAddress(process) === address);
}

/** Whether a cook holds the probe, or, without an address, the appliance. */
export function hasProcess(
  { processes, devices }: { processes: Processes; devices: DeviceMap },
  { deviceId, address }: { deviceId?: string; address?: string },
): boolean {
  if (address) return !!getProbeSession(processes, address);
  if (!deviceId) return false;
  const { gc_link, session_id } = devices[deviceId]?.state ?? {};
  if (gc_link || (session_id && String(session_id) in processes)) return true;
  return Object.values(processes).some((process) => process.deviceId === deviceId);
}
