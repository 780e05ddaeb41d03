import { compareVersions } from '@/base/versions';
import type { DeviceRecord } from '@/state/device/types';

interface Merge {
  /** As the devices service lists the appliance. */
  backendDevice: DeviceRecord;
  currentDevice: DeviceRecord | undefined;
}

/** The service's record, but with the name that the app knows and the newer of the two firmware versions. */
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
