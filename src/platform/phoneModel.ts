import { Platform } from 'react-native';

const level = Platform.OS === 'android' ? Number(Platform.Version) : 0;

export const phoneModel = {
  /** Android's API level. 0 on other systems. */
  androidLevel: level,
  /** Whether a Bluetooth scan needs the location permission and the phone's location service. */
  locationRequired: level >= 23 && level <= 30,
  /** Whether Bluetooth has separate permissions to scan and to connect. */
  scanAndConnectRequired: level >= 31,
  /** Whether Bluetooth has a single permission for everything. */
  bluetoothRequired: Platform.OS === 'ios',
};
