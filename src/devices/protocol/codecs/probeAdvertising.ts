/*
 * Decodes the advertisements that probes broadcast into partial probe records. The first two bytes
 * contain the firmware version and the kind of payload, and processProbeAdvertisingData uses them
 * to pick one of five layouts. Each layout function reads its fields at fixed offsets through
 * byteAt, temperatureAt and addressAt. A field that a layout doesn't contain is missing from the
 * result, so a caller has to combine several advertisements of a newer probe to know all its
 * values.
 */
import { DataTypeEnum } from '@/base/catalogue/dataTypes';
import { SENSOR_FAIL_THRESHOLD } from '@/base/catalogue/probeReadings';
import { CtoF } from '@/base/temperatureConversion';
import { toMacAddressFormat } from '@/base/text';
import type { AdvertisedProbe } from '@/state/bluetooth/types';
import { type Bytes, byteToHex, byteToInt } from './scalars';

/**
 * First firmware version of the probes for each format of advertisements. Each hexadecimal digit is one part of the
 * version: 0x123 is 1.2.3.
 */
export const PROBE_LEGACY_VERSION = 0x100;
export const PROBE_BATTERY_SUPPORTED_VERSION = 0x110;
export const PROBE_MULTIPLE_SENSOR_SUPPORTED_VERSION = 0x200;
export const PROBE_V3_VERSION = 0x300;

/**
 * Values of the lowest four bits of the first two bytes.
 */
const PayloadKind = { TEMPERATURES: 1, ADDRESS: 3 } as const;

const byteAt = (bytes: Bytes, offset: number) => byteToInt(bytes.slice(offset), DataTypeEnum.UnsignedChar);

/**
 * Returns a temperature in °F, which is sent in tenths of a degree Celsius. The value for a broken sensor is returned
 * unchanged.
 */
function temperatureAt(bytes: Bytes, offset: number): number {
  const value = byteToInt(bytes.slice(offset), DataTypeEnum.SignedInt16);
  // The comparison needs the raw value, before the division by 10. A raw value of 1000 means 100
  // °C and becomes 212 °F.
  return value >= SENSOR_FAIL_THRESHOLD ? value : CtoF(value / 10);
}

function addressAt(bytes: Bytes, offset: number): string | undefined {
  const address = bytes.slice(offset, offset + 6);
  // slice returns fewer bytes without an error if the advertisement ends early, so the length has
  // to be checked here.
  if (address.length < 6) throw new RangeError('A probe advertises half an address');
  return toMacAddressFormat(byteToHex(address));
}

/**
 * Bytes 2 to 7 are the address. Below version 1.1.0 the battery field is left out entirely, so
 * byte 8 isn't taken for a battery level.
 */
const readLegacy = (bytes: Bytes, version: number): AdvertisedProbe => ({
  address: addressAt(bytes, 2),
  ...(version >= PROBE_BATTERY_SUPPORTED_VERSION && { battery_level: byteAt(bytes, 8) }),
  soc_temp: byteAt(bytes, 9),
  internal_temp: temperatureAt(bytes, 10),
  ambient_temp: temperatureAt(bytes, 12),
  cnt: temperatureAt(bytes, 14),
});

const readTemperatures = (bytes: Bytes): AdvertisedProbe => ({
  battery_level: byteAt(bytes, 2),
  soc_temp: byteAt(bytes, 3),
  ambient_temp: temperatureAt(bytes, 4),
  internal_temp: temperatureAt(bytes, 6),
  tip1_temp: temperatureAt(bytes, 8),
  tip2_temp: temperatureAt(bytes, 10),
  tip3_temp: temperatureAt(bytes, 12),
  cnt: temperatureAt(bytes, 14),
});

/**
 * The battery level and the chip's byte moved to the advertisement with the address. The
 * temperatures therefore begin two bytes earlier, which makes room for a fourth tip sensor.
 */
const readTemperaturesV3 = (bytes: Bytes): AdvertisedProbe => ({
  ambient_temp: temperatureAt(bytes, 2),
  internal_temp: temperatureAt(bytes, 4),
  tip1_temp: temperatureAt(bytes, 6),
  tip2_temp: temperatureAt(bytes, 8),
  tip3_temp: temperatureAt(bytes, 10),
  tip4_temp: temperatureAt(bytes, 12),
  cnt: temperatureAt(bytes, 14),
});

const readAddress = (bytes: Bytes): AdvertisedProbe => ({ address: addressAt(bytes, 2) });

const readAddressV3 = (bytes: Bytes): AdvertisedProbe => ({
  address: addressAt(bytes, 2),
  battery_level: byteAt(bytes, 8),
  soc_temp: byteAt(bytes, 9),
});

/**
 * Decodes a probe's advertisement. New probes advertise their address and their readings alternately, old ones both at
 * the same time.
 */
export function processProbeAdvertisingData(bytes: Bytes): AdvertisedProbe {
  const versionAndKind = byteToInt(bytes, DataTypeEnum.UnsignedInt16);
  // The upper 12 bits are the version and the lower 4 the kind: 0x3001 is version 0x300 with kind
  // 1.
  const version = versionAndKind >> 4;
  const kind = versionAndKind & 0xf;
  const isV3 = version >= PROBE_V3_VERSION;

  if (version >= PROBE_MULTIPLE_SENSOR_SUPPORTED_VERSION) {
    if (kind === PayloadKind.TEMPERATURES) return isV3 ? readTemperaturesV3(bytes) : readTemperatures(bytes);
    if (kind === PayloadKind.ADDRESS) return isV3 ? readAddressV3(bytes) : readAddress(bytes);
    // An unknown kind gives an empty record and no error. It must not fall through to the legacy
    // layout, whose offsets differ.
    return {};
  }
  // Legacy probes put their address into the temperature payload, so this is the one kind accepted
  // from them.
  const isLegacy = version >= PROBE_LEGACY_VERSION && kind === PayloadKind.TEMPERATURES;
  return isLegacy ? readLegacy(bytes, version) : {};
}
