import { compareVersions } from '@/base/versions';
import type { DeviceRecord } from '@/state/device/types';

interface Merge {
  backendDevice: DeviceRecord;
  currentDevice: DeviceRecord | undefined;
}

/** Returns the service's record with the name that the app knows, and with the newer firmware version of both. */
export function mergeBackendDeviceWithCurrent({ backendDevice, currentDevice }: Merge): DeviceRecord {
  const { manifest_version: listed, device_name, ...device } = backendDevice.device ?? {};
  const current = currentDevice?.device ?? {};
  const isNewer = !current.manifest_version || compareVersions(listed, current.manifest_version) > 0;
  const manifest_version = isNewer ? listed : current.manifest_version;
  return {
    ...backendDevice,
    device: { ...device, device_name: current.device_name || device_name, manifest_version },
    manifest_version,
  };
}
