/*
 * Turns the manufacturer data of a Bluetooth advertisement into the fields that the app stores.
 * Data under another company's key is dropped first, then the local name decides whether the bytes
 * are read as a probe's packet or as an appliance's fixed layout. Errors from either decoder are
 * caught and reported.
 */
import {
  COMPANY_ID,
  COMPANY_NAME,
  deviceTypeMap,
  PROBE_INSTA_READ_SUPPORTED_NAME,
} from '@/base/catalogue/advertisedModels';
import type { AdvertisingPeripheral } from '@/platform/bluetooth/types';
import { sentryCaptureException } from '@/platform/crashReporting';
import type { AdvertisingData } from '@/state/bluetooth/types';
import { processProbeAdvertisingData } from './probeAdvertising';
import { type Bytes, byteToHex } from './scalars';
import { formatUUID } from './uuids';

export const RSSILevelEnum = { HIGH: 'HIGH', MEDIUM: 'MEDIUM', LOW: 'LOW' } as const;

/**
 * Returns the level of a signal, given in dBm. 0 counts as a strong signal: some phones report it if they don't know
 * the strength.
 */
function getRssiLevel(rssi: number | undefined) {
  // An unknown strength becomes -1 and thus HIGH. Comparing undefined itself would be false both
  // times and give LOW.
  const level = rssi || -1;
  if (level >= -60) return RSSILevelEnum.HIGH;
  return level >= -80 ? RSSILevelEnum.MEDIUM : RSSILevelEnum.LOW;
}

/**
 * One bit each, so they can be combined: 0x0b is REGISTERED, ONBOARDING and DEFERS_WIFI.
 */
const Flag = { REGISTERED: 1, ONBOARDING: 2, PAIRING_DISABLED: 4, DEFERS_WIFI: 8 } as const;

/**
 * Bytes 0 to 3 are the model code, 4 to 19 the ID and 20 the flags. Short data doesn't throw: an
 * unknown code gives an empty `device_type`, and missing flags count as 0.
 */
function readAppliance(bytes: Bytes, rssi: number | undefined): AdvertisingData {
  const { device_type = '', ...model } = deviceTypeMap[String.fromCharCode(...bytes.slice(0, 4))] ?? {};
  const flags = bytes[20] ?? 0;
  const has = (flag: number) => (flags & flag ? 1 : 0);
  return {
    company_name: COMPANY_NAME,
    ...model,
    device_type,
    model_number: device_type,
    device_id: formatUUID(byteToHex(bytes.slice(4, 20))),
    flags: flags.toString(2).padStart(8, '0'),
    registered: has(Flag.REGISTERED),
    onboarding: has(Flag.ONBOARDING),
    pairing_disabled: has(Flag.PAIRING_DISABLED),
    is_defer_wifi_onboard: !!has(Flag.DEFERS_WIFI | Flag.ONBOARDING),
    rssiLevel: getRssiLevel(rssi),
  };
}

/**
 * Decodes an advertisement. Returns undefined for other makers' peripherals and for unreadable data, so that neither
 * ends the scan.
 */
export function processAdvertisingData({
  rssi,
  advertising,
}: AdvertisingPeripheral): AdvertisingData | undefined {
  try {
    const bytes = advertising?.manufacturerData?.[COMPANY_ID];
    if (!bytes?.length) return undefined;
    const isProbe = PROBE_INSTA_READ_SUPPORTED_NAME.includes(advertising?.localName ?? '');
    return isProbe ? { probeInfo: processProbeAdvertisingData(bytes) } : readAppliance(bytes, rssi);
  } catch (error) {
    sentryCaptureException({ error, tags: { functionName: 'bluetoothHelper.processAdvertisingData' } });
    return undefined;
  }
}
