import { fileURLToPath } from 'node:url';
import { NativeModules, Platform } from 'react-native';
import { vi } from 'vitest';
import type { BluetoothCentral } from '@/platform/bluetooth/types';
import { nativeManagerFactories } from '../../simulator/appliances/radio/phones/nativeManagers';

export type PhoneSystem = keyof typeof nativeManagerFactories;

const PHONE_SIDE = fileURLToPath(new URL('../platform/bluetooth/index.ts', import.meta.url));
let phones = 0;
let manager: Record<string, unknown> = {};

/**
 * Returns the phones' implementation of Bluetooth: the app's code and `react-native-ble-manager`, with a fake of the
 * library's native code.
 */
export async function openPhoneBluetooth(
  system: PhoneSystem,
  central: BluetoothCentral,
): Promise<BluetoothCentral> {
  // Load another file of the library. Its main file imports React Native in a way that only phones' bundles support.
  vi.doMock('react-native-ble-manager', () => import('react-native-ble-manager/dist/esm/index.js'));
  manager = nativeManagerFactories[system](central);
  // Pass the library's calls to the current phone. The library itself keeps the first native module that it gets.
  NativeModules.BleManager = new Proxy({}, { get: (_, name) => manager[String(name)] });
  const { OS } = Platform;
  Platform.OS = system;
  phones += 1;
  // Load this module again for each phone. All others are kept.
  const { bluetooth } = await import(`${PHONE_SIDE}?phone=${phones}`);
  Platform.OS = OS;
  return bluetooth;
}
