/*
 * Builds the Bluetooth advertisements of appliances and probes. An appliance gets one packet with
 * its model code, device id and state bits, while an active probe gets two, told apart by their
 * header. Both paths end in `advertise`, which stores the bytes as plain numbers under the
 * company's key. Nothing is kept between calls, so a packet shows the state at the moment of the
 * call.
 */
import type { AdvertisingPeripheral } from '../../../src/platform/bluetooth/types.ts';
import type { Probe } from '../hub/probe.ts';
import type { Peripheral } from './peripheral.ts';

const COMPANY = '05cd';
const PROBE_NAME = 'TV12';
const BROKEN_SENSOR = 30_000;

const modelCodes: Record<string, string> = {
  'TP24-SQ-WIFI': 'Jf9G',
  'TP21-6-WIFI': 'X8Bw',
  'TV12-1-HUB': 'tUL7',
  'TV12-1B-HUB': 'pApb',
  'TV12-2B-HUB': '3mYe',
  'TV12-3B-HUB': 'g1rK',
  'TV12-1C-HUB': 'PuNB',
  'TV12-2C-HUB': 'wfUo',
  'TV12-3C-HUB': 'rh26',
  'TV12-4C-HUB': 'Nmga',
  'TV12-1D-HUB': 'pSTA',
  'TV12-2D-HUB': 'F3sp',
  'TV12-3D-HUB': 'gxtv',
  'TV12-4D-HUB': 'ZLJs',
  TV11: '4MoA',
};

const advertise = (id: string, name: string, rssi: number, bytes: Buffer): AdvertisingPeripheral => ({
  id,
  name,
  rssi,
  advertising: { localName: name, manufacturerData: { [COMPANY]: [...bytes] } },
});

const flags = { registered: 1, onboarding: 2, pairingDisabled: 4, defersWifi: 8 };

export function advertiseAppliance({ id, appliance }: Peripheral): AdvertisingPeripheral {
  const { hardware, name, kind, owner, connectivity } = appliance;
  const isOwned = Boolean(owner.user_id);
  // The flags are separate bits, so they can be combined: a hub without an owner that is not on
  // Wi-Fi gives 2 | 8 = 10.
  const state =
    (isOwned ? flags.registered : flags.onboarding) |
    (connectivity.refusesPairing ? flags.pairingDisabled : 0) |
    (kind === 'hub' && !connectivity.isOnWifi ? flags.defersWifi : 0);
  // The fallback has four characters like every model code, so the device id starts at byte 4 even
  // for an unlisted model.
  const bytes = Buffer.concat([
    Buffer.from(modelCodes[hardware.model_number] ?? '????'),
    Buffer.from(hardware.device_id.replaceAll('-', ''), 'hex'),
    Buffer.from([state]),
  ]);
  return advertise(id, name, owner.user_id === 'neighbour' ? -86 : -52, bytes);
}

/** Header of a payload: its content (1 for temperatures, 3 for the address), then version 3.0.0. */
const begin = (kind: 1 | 3) => Buffer.from([kind, 0x30]);

/** Encodes temperatures in tenths of a degree Celsius. `BROKEN_SENSOR` stands for a broken sensor. */
function temperatures(values: number[]): Buffer {
  const bytes = Buffer.alloc(values.length * 2);
  values.forEach((value, index) => {
    // Readings arrive in °F: 212 becomes 180 * 50 / 9 = 1000, which is 100.0 °C. The marker for a
    // broken sensor skips the conversion, and still fits into a signed 16-bit number.
    const tenths = value >= BROKEN_SENSOR ? BROKEN_SENSOR : Math.round(((value - 32) * 50) / 9);
    bytes.writeInt16LE(tenths, index * 2);
  });
  return bytes;
}

/** Probes advertise their address and their readings in turn. Docked probes don't advertise. */
export function advertiseProbe(probe: Probe): AdvertisingPeripheral[] {
  if (!probe.isActive) return [];
  const reading = probe.report(0);
  const read = (name: string) => Number(reading[name]);
  const address = Buffer.from(probe.address.replaceAll(':', ''), 'hex');
  const tips = ['ambient_temp', 'internal_temp', 'tip1_temp', 'tip2_temp', 'tip3_temp', 'tip4_temp'];
  const payloads = [
    Buffer.concat([begin(3), address, Buffer.from([read('battery_level'), 25])]),
    Buffer.concat([begin(1), temperatures([...tips.map(read), 32])]),
  ];
  // Both packets share one id, and `Central` passes on just the first per id unless the scan
  // allows duplicates.
  return payloads.map((bytes) => advertise(probe.address.toUpperCase(), PROBE_NAME, read('rssi'), bytes));
}
