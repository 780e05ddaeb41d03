import { fileURLToPath } from 'node:url';
import { NativeModules, Platform } from 'react-native';
import { vi } from 'vitest';
import type { BluetoothCentral } from '@/platform/bluetooth/types';
import { createNativeManager } from '../../simulator/appliances/radio/phones/nativeManagers';

export type PhoneSystem = keyof typeof createNativeManager;

const PHONE_SIDE = fileURLToPath(new URL('../platform/bluetooth/index.ts', import.meta.url));
let phones = 0;
let manager: Record<string, unknown> = {};

/** Bluetooth as the app has it on a phone: with the library that it uses there, in front of a stand-in for native code. */
export async function openPhoneBluetooth(
  system: PhoneSystem,
  central: BluetoothCentral,
): Promise<BluetoothCentral> {
  // Its main file asks for React Native in a way that only phones' programs know.
  vi.doMock('react-native-ble-manager', () => import('react-native-ble-manager/dist/esm/index.js'));
  manager = createNativeManager[system](central);
  // The library keeps the first that it gets.
  NativeModules.BleManager = new Proxy({}, { get: (_, name) => manager[String(name)] });
  const { OS } = Platform;
  Platform.OS = system;
  phones += 1;
  // Each phone begins anew, while all other modules stay.
  const { bluetooth } = await import(`${PHONE_SIDE}?phone=${phones}`);
  Platform.OS = OS;
  return bluetooth;
}
