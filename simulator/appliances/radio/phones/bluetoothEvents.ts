import type { BluetoothCentral, CharacteristicAddress } from '../../../../src/platform/bluetooth/types.ts';

/*
 * Fakes of the native code of `react-native-ble-manager`, as far as the app uses it. This file contains what Android
 * and iPhones have in common, and the files beside it what differs. Missing answers, error formats and the order of
 * events are the same as in the real library.
 */

export type Callback = (...values: unknown[]) => void;
type NativeMethod = (...values: never[]) => void;
export type NativeManager = Record<string, NativeMethod>;

export interface ScanOptions {
  serviceUUIDs: string[];
  seconds: number;
  allowDuplicates: boolean;
  scanMode: 0 | 1 | 2;
  exactAdvertisingName?: string[];
}

/** Calls the listener in a separate task. Several calls keep their order. */
export const callLater = (listener: Callback, ...values: unknown[]) => void setImmediate(listener, ...values);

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

/** Passes on the phone's Bluetooth events. `getPhoneId` returns the phone's id for an appliance. */
export function forwardBluetoothEvents(central: BluetoothCentral, getPhoneId: (id: string) => string) {
  const listeners = new Map<Event, Set<Callback>>(EVENTS.map((event) => [event, new Set()]));
  const emit = (event: Event, value: object) => {
    for (const listener of listeners.get(event) ?? []) callLater(listener, value);
  };
  const listen = (event: Event) => (listener: Callback) => {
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
      id: getPhoneId(id),
      advertising: { localName, manufacturerData: Object.fromEntries(data), isConnectable: true },
    });
  });
  central.onValue((value) =>
    emit('onDidUpdateValueForCharacteristic', { ...value, peripheral: getPhoneId(value.peripheral) }),
  );
  const scan = ({ serviceUUIDs, exactAdvertisingName, ...options }: ScanOptions) =>
    central.scan({ ...options, services: serviceUUIDs, exactName: exactAdvertisingName?.[0] });
  return { emit, scan, events: Object.fromEntries(EVENTS.map((event) => [event, listen(event)])) };
}

export const characteristicAddressOf = (
  peripheralId: string,
  serviceUUID: string,
  characteristicUUID: string,
) => ({ peripheralId, serviceUUID, characteristicUUID }) satisfies CharacteristicAddress;
