import type { BluetoothCentral, CharacteristicAddress } from '../../../../src/platform/bluetooth/types.ts';

/*
 * The native side of the phones' Bluetooth library, as far as the app uses it, on a radio of this kitchen: here what is the same
 * on Android and iPhones, beside it what each does in its own way. That was read in the library's own code: whom it never
 * answers, what its errors look like, and in which order it tells things.
 */

export type Answer = (...values: unknown[]) => void;
type NativeMethod = (...values: never[]) => void;
export type NativeManager = Record<string, NativeMethod>;

export interface ScanOptions {
  serviceUUIDs: string[];
  seconds: number;
  allowDuplicates: boolean;
  scanMode: 0 | 1 | 2;
  exactAdvertisingName?: string[];
}

/** Everything comes as a task of its own, in order. */
export const tell = (listener: Answer, ...values: unknown[]) => void setImmediate(listener, ...values);

const EVENTS = [
  'onDidUpdateState',
  'onStopScan',
  'onDiscoverPeripheral',
  'onConnectPeripheral',
  'onDisconnectPeripheral',
  'onDidUpdateValueForCharacteristic',
  'onDidUpdateNotificationStateFor',
] as const;
type Event = (typeof EVENTS)[number];

/** What the phone tells by itself. `nameOf` gives its own name for a peripheral. */
export function openVoice(central: BluetoothCentral, nameOf: (id: string) => string) {
  const listeners = new Map<Event, Set<Answer>>(EVENTS.map((event) => [event, new Set()]));
  const emit = (event: Event, value: object) => {
    for (const listener of listeners.get(event) ?? []) tell(listener, value);
  };
  const listen = (event: Event) => (listener: Answer) => {
    listeners.get(event)?.add(listener);
    return { remove: () => void listeners.get(event)?.delete(listener) };
  };
  central.onDiscover(({ id, advertising = {}, ...found }) => {
    const { localName, manufacturerData = {} } = advertising;
    const data = Object.entries(manufacturerData).map(([company, bytes]) => [
      company,
      { CDVType: 'ArrayBuffer', bytes },
    ]);
    emit('onDiscoverPeripheral', {
      ...found,
      id: nameOf(id),
      advertising: { localName, manufacturerData: Object.fromEntries(data), isConnectable: true },
    });
  });
  central.onValue((value) =>
    emit('onDidUpdateValueForCharacteristic', { ...value, peripheral: nameOf(value.peripheral) }),
  );
  const scan = ({ serviceUUIDs, exactAdvertisingName, ...options }: ScanOptions) =>
    central.scan({ ...options, services: serviceUUIDs, exactName: exactAdvertisingName?.[0] });
  return { emit, scan, events: Object.fromEntries(EVENTS.map((event) => [event, listen(event)])) };
}

export const addressOf = (peripheralId: string, serviceUUID: string, characteristicUUID: string) =>
  ({ peripheralId, serviceUUID, characteristicUUID }) satisfies CharacteristicAddress;
