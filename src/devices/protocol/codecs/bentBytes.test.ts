/*
 * Feeds damaged bytes to the Bluetooth decoders and checks that they neither crash nor spoil
 * stored data. Valid samples are bent at random, decoded, and merged into a frozen record, as a
 * received value would be. Decoders may refuse bytes with a RangeError or a SyntaxError; another
 * error, a group of the record that changes its kind, or a number that isn't finite fails the test
 * with the bytes in its message.
 */
import { expect, test, vi } from 'vitest';
import { COMPANY_ID } from '@/base/catalogue/advertisedModels';
import { DataTypeEnum } from '@/base/catalogue/dataTypes';
import { commandFieldRenames, TV12NameToAttribute } from '@/base/catalogue/hubAttributes';
import { ThermometerCommandAPIEnum } from '@/base/catalogue/hubCommands';
import { actionToCharacteristic } from '@/base/catalogue/profiles';
import { systemLog } from '@/base/log';
import { mergeCloneDevice } from '@/base/mergeCloneDevice';
import type { DeviceRecord, ProbeMap, ProbeRecord } from '@/state/device/types';
import type { Fields } from '../types';
import { processAdvertisingData } from './advertising';
import { writeAttributeRecords } from './attributeRecords';
import { convertFromHex } from './characteristicValues';
import { processUpdateProbeData } from './probeData';
import { processBtReceiveData } from './receivedValues';
import { textToBytes } from './scalars';

// Unreadable advertisements end in a report, which would happen over and over in this many runs.
vi.mock('@/platform/crashReporting', () => ({ sentryCaptureException: () => {} }));
vi.spyOn(systemLog, 'debug').mockImplementation(() => {});
vi.spyOn(systemLog, 'error').mockImplementation(() => {});

/** Number of malformed values to test. A million take half a minute. */
const RUNS = 20_000;
const SEED = 2412;

/** Returns a generator of the same random numbers in every run, so that failures can be reproduced. */
function createRandom(seed: number) {
  let state = seed;
  return (below: number) => {
    // `Math.imul` keeps the low 32 bits of the product and `>>> 0` makes the sum unsigned. The
    // quotient is therefore at least 0 and below 1, and the result is a whole number from 0 to
    // `below` - 1.
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return Math.floor((state / 2 ** 32) * below);
  };
}

/**
 * Both tests draw from this one sequence. Running the second test alone, or adding a draw
 * anywhere, changes the values that follow, so reproduce a failure with the whole file or with the
 * bytes in its message.
 */
const random = createRandom(SEED);
const pick = <Item>(items: readonly Item[]) => items[random(items.length)] as Item;
const randomBytes = () => Array.from({ length: random(40) }, () => random(256));

/**
 * Cuts the end off, changes a byte, removes up to 4, inserts up to 39, or repeats the tail. `at`
 * must be an existing index, because `with` throws a RangeError otherwise.
 */
const corruptions: ((bytes: number[], at: number) => number[])[] = [
  (bytes, at) => bytes.slice(0, at),
  (bytes, at) => bytes.with(at, random(256)),
  (bytes, at) => bytes.toSpliced(at, 1 + random(4)),
  (bytes, at) => bytes.toSpliced(at, 0, ...randomBytes()),
  (bytes, at) => [...bytes, ...bytes.slice(at)],
];

/**
 * Empty input has no index to damage, so it is replaced by random bytes. `random(3)` is 0 in a
 * third of the cases, which adds another round: 1.5 on average.
 */
function corrupt(bytes: number[]): number[] {
  const corrupted = bytes.length > 0 ? pick(corruptions)(bytes, random(bytes.length)) : randomBytes();
  return random(3) ? corrupted : corrupt(corrupted);
}

const records = (...values: Fields[]) =>
  writeAttributeRecords({ values, nameToAttribute: TV12NameToAttribute, patchKey: commandFieldRenames });

/**
 * The same address appears in the samples, the docked list and the stored probes, so that decoded
 * readings meet an existing probe.
 */
const address = 'aa:bb:cc:01:02:03';
const probes = records(
  { address, internal_temp: 140.5, ambient_temp: 300, registered: true, time_stamp: 1_800_000_000 },
  { address: 'aa:bb:cc:01:02:04', internal_temp: 70, name: 'Sonde' },
);
const sessions = records({ session_id: 'b7e1', address, target_temp: 145, cooking_category: 2, timer: 300 });
const network = textToBytes('{"ssid":"Maison","connected":1,"reason":0}');

/**
 * Types without a sample are tested with random bytes alone. In a command response eight bytes
 * precede the records, the seventh being the length of the records.
 */
const samples: Partial<Record<DataTypeEnum, number[][]>> = {
  [DataTypeEnum.ProbeData]: [probes],
  [DataTypeEnum.SessionData]: [sessions],
  [DataTypeEnum.Notification]: [network, textToBytes('{"session_id":"b7e1","operating_warning":11}')],
  [DataTypeEnum.String]: [network, textToBytes('12'), textToBytes('Cuisine d’été')],
  [DataTypeEnum.ThermometerCommandResponse]: Object.values(ThermometerCommandAPIEnum).map((command) => [
    ...[command, 1, 2, 3, 4, 0, probes.length, 0],
    ...probes,
  ]),
};

/**
 * Modules run in strict mode, so writing to a frozen object throws a TypeError, which counts as a
 * fault. Without this, a decoder that changes its input would go unnoticed and affect later runs.
 */
function deepFreeze<Value extends object>(value: Value): Value {
  for (const inner of Object.values(value)) if (typeof inner === 'object' && inner) deepFreeze(inner);
  return Object.freeze(value);
}

const device: DeviceRecord = deepFreeze({
  device_id: 'hub',
  state: { operating_state: 4 },
  status: { cloud_status: 1 },
  system: { temp_unit: 0 },
  network: { ssid: 'Home' },
  device: { serial_number: '00123' },
  audio: { volume: 3 },
  battery: { battery_level: 80 },
  docked_list: [address],
});
const storedProbes: ProbeMap = deepFreeze({
  [address]: { address, internal_temp: 130, time_stamp: 1_700_000_000, last_update_source: 'wifi' },
});

const hasOnlyFiniteNumbers = (value: unknown): boolean => {
  if (typeof value === 'number') return Number.isFinite(value);
  return typeof value !== 'object' || value === null || Object.values(value).every(hasOnlyFiniteNumbers);
};

/** Returns a description of what is damaged in the stored record, if anything. */
function describeDamage(merged: DeviceRecord): string | undefined {
  // Only the kind of each field is compared, because bent bytes may well carry other values. A
  // `state` of `{ operating_state: 9 }` passes, whereas a `state` of 5 is damage.
  const fields = new Map<string, unknown>(Object.entries(merged));
  const changedField = Object.entries(device).find(([name, value]) => {
    const field = fields.get(name);
    return typeof field !== typeof value || Array.isArray(field) !== Array.isArray(value);
  });
  if (changedField) return `${changedField[0]} became ${JSON.stringify(fields.get(changedField[0]))}`;
  return hasOnlyFiniteNumbers(merged) ? undefined : 'a number that is none';
}

/** Unreadable bytes may only lead to these errors. Any other error is a bug in the decoder. */
const isExpectedError = (error: unknown) => error instanceof RangeError || error instanceof SyntaxError;

const characteristics = ['2', '3', '4'].flatMap((category) =>
  Object.entries(actionToCharacteristic[category] ?? {}),
);

function receive(update: string, type: DataTypeEnum | undefined, bytes: number[]): string | undefined {
  try {
    const value = convertFromHex(bytes, type);
    const fault = describeDamage(
      mergeCloneDevice({ device: processBtReceiveData(update, value), prevDevice: device }),
    );
    if (type !== DataTypeEnum.ProbeData) return fault;
    // The result isn't examined; this step checks that odd readings don't make the update of a
    // stored probe throw.
    for (const probeData of value as ProbeRecord[]) {
      const reading = { probes: storedProbes, probeData, updateSource: 'bluetooth_notify' as const };
      processUpdateProbeData({ ...reading, isProbeInDeviceDockedList: true, now: Date.now() });
    }
    return fault;
  } catch (error) {
    return isExpectedError(error) ? undefined : String(error);
  }
}

test('malformed and random values of characteristics don’t damage a record', () => {
  for (let run = 0; run < RUNS; run++) {
    const [update, spec] = pick(characteristics);
    const type = spec?.data_type;
    // The fallback is a list with one empty sample, since `pick` needs at least one item.
    const bytes = corrupt(pick((type && samples[type]) ?? [[]]));
    const fault = receive(update, type, bytes);
    if (fault) expect.fail(`${update} of ${JSON.stringify(bytes)}: ${fault}`);
  }
});

/**
 * The appliance has 16 bytes of ID and one of flags after its code. The probes combine three first
 * bytes with three second bytes, nine packets of 16 bytes.
 */
const advertisements = [
  [...textToBytes('tUL7'), ...Array(17).fill(11)],
  ...[0x01, 0x31, 0x03].flatMap((low) => [0x10, 0x20, 0x30].map((high) => [low, high, ...Array(14).fill(7)])),
];

test('malformed and random advertisements don’t end a scan', () => {
  for (let run = 0; run < RUNS; run++) {
    const manufacturerData = { [COMPANY_ID]: corrupt(pick(advertisements)) };
    // The name is drawn independently of the bytes, so each decoder also gets packets meant for
    // the other.
    const advertising = { localName: pick(['TV12', 'Kitchen']), manufacturerData };
    const found = processAdvertisingData({ id: 'peripheral', rssi: -random(120), advertising });
    if (!hasOnlyFiniteNumbers(found))
      expect.fail(`${JSON.stringify(manufacturerData)}: ${JSON.stringify(found)}`);
  }
});
