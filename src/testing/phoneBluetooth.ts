import { onTestFinished, vi } from 'vitest';
import type { BluetoothCentral } from '@/platform/bluetooth/types';
import { createNativeManager } from '../../simulator/appliances/radio/nativeManager';

export type PhoneSystem = keyof typeof createNativeManager;

/** Bluetooth as the app has it on a phone: with the library that it uses there, in front of a stand-in for native code. */
export async function openPhoneBluetooth(
  system: PhoneSystem,
  central: BluetoothCentral,
): Promise<BluetoothCentral> {
  vi.resetModules();
  // Its main file asks for React Native in a way that only phones' programs know.
  vi.doMock('react-native-ble-manager', () => import('react-native-ble-manager/dist/esm/index.js'));
  const { NativeModules, Platform } = await import('react-native');
  const { OS } = Platform;
  onTestFinished(() => {
    Platform.OS = OS;
  });
  NativeModules.BleManager = createNativeManager[system](central);
  Platform.OS = system;
  const { bluetooth } = await import('@/platform/bluetooth/index.ts');
  return bluetooth;
}
