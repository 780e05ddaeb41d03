import { DeviceModelCategoryMap, getFamily, SMART_COOKER_CATEGORY } from '@/base/catalogue/appliances';
import { type FeatureCompatibility, type FeatureName, isFeatureSupported } from '@/base/catalogue/features';
import { LOW_BATTERY_THRESHOLD } from '@/base/catalogue/probes';
import { hasProcess } from '@/state/process/probeCooks';
import type { CookProcess } from '@/state/process/types';
import type { ClientStatus } from '@/state/wifi/types';
import { isProbeAtHub } from './docks';
import { isUpdatingFirmware } from './otaStatus';
import { getReachabilityCheck } from './reachability';
import type { DeviceIdentity, DeviceMap, DeviceRecord, ProbeMap, ProbeRecord } from './types';

/** Whether an appliance or a probe can be used now, and if not, why. */
export const StatusEnum = {
  Available: 'AVAILABLE',
  InUse: 'IN_USE',
  Disconnected: 'DISCONNECTED',
  InUseDisconnected: 'IN_USE_DISCONNECTED',
  LowBattery: 'LOW_BATTERY',
  Selected: 'SELECTED',
  UpdateFirmware: 'UPDATE_FIRMWARE',
  /** The appliance is installing new firmware. */
  Updating: 'UPDATING',
  Error: 'ERROR',
} as const;
export type StatusEnum = (typeof StatusEnum)[keyof typeof StatusEnum];

export interface ConnectivityFacts {
  devices: DeviceMap;
  probes: ProbeMap;
  processes: Record<string, CookProcess>;
  clientStatus: ClientStatus;
  isPresenceAwaited?: boolean;
  compatibilities: readonly FeatureCompatibility[] | undefined;
  appVersion: string | undefined;
  /** Whether the cooker has received a cook and waits for the user to press its Start button. */
  isAwaitingStartButton?: (deviceId: string) => boolean;
}

interface StatusQuery {
  deviceId: string;
  /** Features that the appliance must support. */
  checkCompatibility?: readonly FeatureName[];
  /** Whether appliances that are cooking also count as available. */
  ignoreInUse?: boolean;
}

/** Used for appliances that the user doesn't have: they count as disconnected. */
const NO_LINK: DeviceRecord = { is_wifi_connected: 0 };

const nameOf = ({ device }: DeviceRecord) => (device?.device_name ?? '').toUpperCase();

/**
 * Returns functions that decide whether appliances of a model can be used. All other code uses these functions instead
 * of deciding itself.
 */
export function createConnectivity(modelNumber: string, facts: ConnectivityFacts) {
  const { devices, probes, clientStatus, isPresenceAwaited, compatibilities, appVersion } = facts;
  const isKnownModel = !!getFamily(modelNumber);
  const reaches = getReachabilityCheck(modelNumber);

  const isDeviceConnect = (device: DeviceRecord): boolean =>
    isKnownModel && reaches(device, clientStatus, isPresenceAwaited);

  /**
   * Whether an appliance is in use. A cooker that waits for its Start button only counts as in use while it is
   * connected: once offline, it may have stopped waiting.
   */
  function isUsed(deviceId: string): boolean {
    const isWaiting =
      isDeviceConnect(devices[deviceId] ?? NO_LINK) && facts.isAwaitingStartButton?.(deviceId);
    return hasProcess(facts, { deviceId }) || !!isWaiting;
  }

  function getCategoryDevices(): [string, DeviceRecord][] {
    const categoryId = DeviceModelCategoryMap[modelNumber] ?? SMART_COOKER_CATEGORY;
    return Object.entries(devices).filter(([, { category_id }]) => category_id === categoryId);
  }

  function getCategoryDevicesSorted(ignoreInUse = false): DeviceRecord[] {
    const rows = getCategoryDevices().map(([deviceId, device]) => ({
      device,
      // Appliances with lower values come first.
      reach: isDeviceConnect(device) ? 0 : 1,
      use: !ignoreInUse && isUsed(deviceId) ? 1 : 0,
      name: nameOf(device),
    }));
    rows.sort((a, b) => a.reach - b.reach || a.use - b.use || compareTexts(a.name, b.name));
    return rows.map(({ device }) => device);
  }

  function hasIncompatibleFeature(device: DeviceIdentity | undefined, features: readonly FeatureName[] = []) {
    return features.some(
      (feature) => !isFeatureSupported({ feature, compatibilities, deviceDevice: device, appVersion }),
    );
  }

  function getDeviceStatus({ deviceId, checkCompatibility, ignoreInUse }: StatusQuery): StatusEnum {
    const record: DeviceRecord = devices[deviceId] ?? NO_LINK;
    // Check for an update before the connection: while the appliance restarts with new firmware, it is disconnected for
    // a moment.
    if (isUpdatingFirmware(record)) return StatusEnum.Updating;
    const isInUse = !ignoreInUse && isUsed(deviceId);
    if (!isDeviceConnect(record)) return isInUse ? StatusEnum.InUseDisconnected : StatusEnum.Disconnected;
    if (isInUse) return StatusEnum.InUse;
    const isOutdated = hasIncompatibleFeature(record.device ?? {}, checkCompatibility);
    return isOutdated ? StatusEnum.UpdateFirmware : StatusEnum.Available;
  }

  function getProbeStatus(deviceId: string, address: string): StatusEnum {
    const hub: DeviceRecord = devices[deviceId] ?? NO_LINK;
    const probe: ProbeRecord = probes[address] ?? {};
    const { is_sensor_fail, is_incompatible, battery_level = 0 } = probe;
    if (isUpdatingFirmware(hub)) return StatusEnum.Updating;
    if (is_sensor_fail) return StatusEnum.Error;
    if (!isDeviceConnect(hub) || !isProbeAtHub(hub, address, probe)) return StatusEnum.Disconnected;
    if (is_incompatible) return StatusEnum.UpdateFirmware;
    if (hasProcess(facts, { deviceId, address })) return StatusEnum.InUse;
    const isLow = battery_level >= 0 && battery_level <= LOW_BATTERY_THRESHOLD;
    return isLow ? StatusEnum.LowBattery : StatusEnum.Available;
  }

  function getAvailableDevices(ignoreInUse?: boolean): DeviceRecord[] {
    return getCategoryDevices()
      .filter(([deviceId]) => getDeviceStatus({ deviceId, ignoreInUse }) === StatusEnum.Available)
      .map(([, device]) => device);
  }

  /** Returns the id of the only available appliance. Undefined if none or several are available. */
  function getSingleAvailableDeviceId(ignoreInUse?: boolean): string | undefined {
    const [device, ...others] = getAvailableDevices(ignoreInUse);
    return device && others.length === 0 ? (device.device_id ?? '') : undefined;
  }

  return {
    isDeviceConnect,
    getCategoryDevicesSorted,
    getDeviceStatus,
    getProbeStatus,
    hasIncompatibleFeature,
    getAvailableDevices,
    getSingleAvailableDeviceId,
  };
}

function compareTexts(first: string, second: string): number {
  if (first === second) return 0;
  return first < second ? -1 : 1;
}
